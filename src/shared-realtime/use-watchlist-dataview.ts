import { useEffect, useEffectEvent, useState } from 'react';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { isDisplayablePrice } from '@/shared-core/format/prices';
import type { DataviewSubscription } from './dataview-subscriptions';
import { useRealtimeContext } from './realtime-context';
import { equals } from './subscription-filter';

interface LivePrice {
  value: number;
  /** When it came, by this computer's clock: the market's may be another. */
  time: number;
}

export type LivePrices = Readonly<Record<string, LivePrice>>;

/** The last live price of each watchlist symbol. Prices stay when the line is lost: never trade on them. */
export function useWatchlistDataview(
  subscriptions: readonly DataviewSubscription[],
  enabled = true,
): LivePrices {
  const { subscribe } = useRealtimeContext();
  const [prices, setPrices] = useState<LivePrices>({});

  const subscribeAll = useEffectEvent(() => {
    // A busy market brings hundreds of prices a second: they are shown together, once a frame.
    let arrived: Record<string, LivePrice> = {};
    let frame = 0;
    const show = () => {
      const latest = arrived;
      arrived = {};
      frame = 0;
      setPrices((known) => {
        const hasMoved = Object.entries(latest).some(([symbol, { value }]) => known[symbol]?.value !== value);
        return hasMoved ? { ...known, ...latest } : known;
      });
    };
    const releases = subscriptions.map(({ dataviewInstr, marketSymbol }) =>
      subscribe(
        DATA_SOURCES.DATAVIEW,
        { instr: equals(dataviewInstr) },
        ({ instr, value }, time = Date.now()) => {
          if (instr !== dataviewInstr || !isDisplayablePrice(value)) return;
          arrived[marketSymbol] = { value, time };
          frame ||= requestAnimationFrame(show);
        },
      ),
    );
    return () => {
      cancelAnimationFrame(frame);
      for (const release of releases) release();
    };
  });
  const subscriptionsKey = JSON.stringify(subscriptions);
  // biome-ignore lint/correctness/useExhaustiveDependencies: these are what the subscriptions are made of
  useEffect(() => {
    if (enabled) return subscribeAll();
  }, [enabled, subscriptionsKey, subscribe]);

  return prices;
}
