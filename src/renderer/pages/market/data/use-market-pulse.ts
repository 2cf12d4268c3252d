import { useEffect, useState } from 'react';
import { SECOND_MS } from '@/shared-core/clock';
import { type MarketRow, mapLiveMarketRows, marketDataStore } from './live-market';

/** What is worked out over all products follows the market at this pace. */
export const MARKET_REALTIME_FLUSH_MS = SECOND_MS;

/** Renders at most once an interval while the market moves; the first change of a quiet spell opens it. */
export function useMarketPulse(active = true, interval = MARKET_REALTIME_FLUSH_MS): number {
  const [pulse, setPulse] = useState(0);
  useEffect(() => {
    if (!active) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const stop = marketDataStore.subscribe(() => {
      timer ??= setTimeout(() => {
        timer = undefined;
        setPulse((count) => count + 1);
      }, interval);
    });
    return () => {
      stop();
      clearTimeout(timer);
    };
  }, [active, interval]);
  return pulse;
}

/** The rows with their present figures. For small components: it renders with every pulse. */
export function useLiveCtaRows(rows: readonly MarketRow[]): MarketRow[] {
  useMarketPulse();
  return mapLiveMarketRows(rows);
}
