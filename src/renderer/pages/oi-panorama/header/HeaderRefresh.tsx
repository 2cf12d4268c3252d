/*
 * Refetches the panorama query through one onRefresh function, whether the refresh control asks
 * for it or a trading-day fetch is signalled.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';
import { oiQueries } from '@/http/panorama/panorama-queries';
import { RefreshControl } from '../../../shared/market-parts/refresh/RefreshControl';
import { onTradingDayFetch } from '../../../shared/market-parts/refresh/trading-day-start';
import { useRefreshControl } from '../../../shared/market-parts/refresh/use-refresh-control';

const INTERVAL_SECONDS = 60;

/** Fetches the newest frames while the market is open. A failure is told above the chart. */
export function HeaderRefresh() {
  const client = useQueryClient();
  // Overrides the query's own staleTime, as fetchQuery would otherwise hand back a cached result
  // that still counts as fresh.
  const onRefresh = () => client.fetchQuery({ ...oiQueries.panorama(), staleTime: 0 });
  const { controlState, refresh, toggleAuto } = useRefreshControl({
    interval: INTERVAL_SECONDS,
    onRefresh,
  });
  // The effect event lets the subscription below be made once and still call the newest onRefresh.
  // A rejection is caught here because nothing awaits this call.
  const renewForDay = useEffectEvent(() => void onRefresh().catch(() => {}));
  useEffect(() => onTradingDayFetch(() => renewForDay()), []);
  return (
    <RefreshControl state={controlState} onRefresh={refresh} onToggleAutoRefresh={toggleAuto} embedded />
  );
}
