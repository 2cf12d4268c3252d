import { DATA_SOURCES } from '@/http/live/live-contract';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import {
  buildOptionChainDataviewFilter,
  buildOptionChainGreeksFilter,
} from '@/shared-realtime/chain-filters';
import { createMatcher } from '@/shared-realtime/subscription-filter';
import { useSubscribe } from '@/shared-realtime/use-subscribe';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import type { LiveOptionChain } from './live-option-chain';
import { useSharedMarketData } from './use-shared-market-data';

interface ServiceQuotes {
  readonly chain: LiveOptionChain;
  readonly profile: ProductProfile | null | undefined;
  readonly expiration: string | undefined;
  /** The month as it was loaded. */
  readonly dto: MarketDataDto | null;
  /** Whether it has any options. */
  readonly hasRows: boolean;
}

/** Keeps a loaded chain live with what the web service says of its options and of their underlying. */
export function useServiceQuotes({ chain, profile, expiration, dto, hasRows }: ServiceQuotes): void {
  const shareGreeks = useSharedMarketData(dto);
  const greeksFilter = buildOptionChainGreeksFilter(profile, expiration);
  useSubscribe({
    source: DATA_SOURCES.OPTIONGREEKS,
    filter: greeksFilter,
    enabled: hasRows && greeksFilter !== undefined,
    onData: (message) => {
      // One of the month before may still come in between.
      if (!message.optiongreeks || !createMatcher(greeksFilter)(message)) return;
      chain.takeGreeks(message);
      shareGreeks(message);
    },
  });
  const dataviewFilter = buildOptionChainDataviewFilter(profile, expiration);
  useSubscribe({
    source: DATA_SOURCES.DATAVIEW,
    filter: dataviewFilter,
    enabled: hasRows && dataviewFilter !== undefined,
    onData: (record) => {
      if (record.instr === dataviewFilter?.instr.v) chain.takeUnderlying(record);
    },
  });
}
