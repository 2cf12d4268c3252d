import { useEffect, useEffectEvent, useState } from 'react';
import { useRefreshControl } from '../refresh/use-refresh-control';
import { onTradingDayStart } from '../trading-day-start';

interface Options {
  /** In seconds. */
  interval: number;
  refresh: () => Promise<unknown>;
  /** When the figures on the page came. */
  updatedAt: number;
}

/** Renews a page's figures while the market is open, and when a trading day begins. */
export function useOverviewRefresh({ interval, refresh, updatedAt }: Options) {
  const [outdatedSince, setOutdatedSince] = useState<number | null>(null);
  async function renew(): Promise<void> {
    try {
      await refresh();
      setOutdatedSince(null);
    } catch (error) {
      console.warn('刷新失败', error);
      setOutdatedSince((since) => since ?? updatedAt);
    }
  }
  useRefreshControl({
    interval,
    cooldown: interval,
    autoStartImmediately: false,
    trackCountdown: false,
    onRefresh: renew,
  });
  const renewForDay = useEffectEvent(() => void renew());
  useEffect(() => onTradingDayStart(() => renewForDay()), []);
  return { /** Set while the last refresh has failed. */ outdatedSince, renew };
}
