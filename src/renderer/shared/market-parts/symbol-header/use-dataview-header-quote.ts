import { useState } from 'react';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { calculateChangePercentage } from '@/shared-core/format/numbers';
import { isDisplayablePrice } from '@/shared-core/format/prices';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { buildOptionChainDataviewFilter } from '@/shared-realtime/chain-filters';
import { useSubscribe } from '@/shared-realtime/use-subscribe';

interface Snapshot {
  readonly price: number | null;
  readonly preClose?: number | null;
}

/** The live price of a month's underlying, or the one that was loaded as long as there is none. */
export function useDataviewHeaderQuote(
  profile: ProductProfile | null | undefined,
  expiration: string | null | undefined,
  snapshot: Snapshot,
  enabled = true,
) {
  const filter = buildOptionChainDataviewFilter(profile, expiration);
  const key = filter?.instr.v;
  const [live, setLive] = useState<{ of: string; price: number }>();
  // Whoever comes back to a month must not see the price at which he left it.
  if (live && live.of !== key) setLive(undefined);
  useSubscribe({
    source: DATA_SOURCES.DATAVIEW,
    filter,
    enabled: enabled && key !== undefined,
    onData: ({ instr, value }) => {
      if (key !== undefined && instr === key && isDisplayablePrice(value)) setLive({ of: key, price: value });
    },
  });
  const price = live?.of === key ? (live?.price ?? snapshot.price) : snapshot.price;
  const { preClose } = snapshot;
  const percentageChange = isDisplayablePrice(preClose) ? calculateChangePercentage(preClose, price) : null;
  return { price, preClose, percentageChange };
}
