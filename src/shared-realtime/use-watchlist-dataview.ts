import { useEffect, useEffectEvent, useState } from 'react';
import { DATA_SOURCES } from '@/http/service-contract';
import type { DataviewSubscription } from './dataview-subscriptions';
import { useRealtimeContext } from './realtime-context';
import { equals } from './subscription-filter';

export type LivePrices = Readonly<Record<string, { value: number }>>;

/** The last live price of each watchlist symbol. Prices stay when the line is lost: never trade on them. */
export function useWatchlistDataview(
  subscriptions: readonly DataviewSubscription[],
  enabled = true,
): LivePrices {
  const { subscribe } = useRealtimeContext();
  const [prices, setPrices] = useState<LivePrices>({});

  const subscribeAll = useEffectEvent(() =>
    subscriptions.map(({ dataviewInstr, marketSymbol }) =>
      subscribe(DATA_SOURCES.DATAVIEW, { instr: equals(dataviewInstr) }, ({ instr, value }) => {
        if (instr !== dataviewInstr || typeof value !== 'number') return;
        setPrices((known) =>
          known[marketSymbol]?.value === value ? known : { ...known, [marketSymbol]: { value } },
        );
      }),
    ),
  );
  const subscriptionsKey = JSON.stringify(subscriptions);
  // biome-ignore lint/correctness/useExhaustiveDependencies: these are what the subscriptions are made of
  useEffect(() => {
    if (!enabled) return;
    const releases = subscribeAll();
    return () => {
      for (const release of releases) release();
    };
  }, [enabled, subscriptionsKey, subscribe]);

  return prices;
}
