import { useEffect, useEffectEvent, useState } from 'react';
import { onTradingDayFetch } from '../refresh/trading-day-start';
import { useRefreshControl } from '../refresh/use-refresh-control';

interface Options {
  /** In seconds. */
  interval: number;
  refresh: () => Promise<unknown>;
  /** The figures on the page. */
  query: { dataUpdatedAt: number; isRefetchError: boolean; data: unknown; error: unknown };
  /** For figures of markets abroad, which trade at other hours. */
  atAllHours?: boolean;
  /** Somebody sees the countdown. */
  showRefreshControl?: boolean;
}

/** Renews a page's figures while the market is open, and when a trading day begins. */
export function useOverviewRefresh({
  interval,
  refresh,
  query,
  atAllHours = false,
  showRefreshControl = false,
}: Options) {
  const [outdatedSince, setOutdatedSince] = useState<number | null>(null);
  async function load(): Promise<void> {
    try {
      await refresh();
      setOutdatedSince(null);
    } catch (error) {
      console.warn('刷新失败', error);
      setOutdatedSince((since) => since ?? query.dataUpdatedAt);
      throw error;
    }
  }
  const renew = () => load().catch(() => {});
  const control = useRefreshControl({
    interval,
    cooldown: interval,
    autoStartImmediately: false,
    trackCountdown: showRefreshControl,
    onRefresh: load,
    ...(atAllHours && { checkTradingHours: () => true }),
  });
  const renewNow = useEffectEvent(() => void renew());
  useEffect(() => onTradingDayFetch(() => renewNow()), []);
  useEffect(() => {
    const end = new AbortController();
    // What failed without a network after the close would else stay so until the next session.
    window.addEventListener('online', () => renewNow(), end);
    return () => end.abort();
  }, []);
  return {
    failure: query.data === undefined ? query.error : null,
    /** Set while the last refresh has failed. */
    outdatedSince: outdatedSince ?? (query.isRefetchError ? query.dataUpdatedAt : null),
    onRetry: renew,
    refreshControl: {
      state: control.controlState,
      onRefresh: control.refresh,
      onToggleAutoRefresh: control.toggleAuto,
    },
  };
}
