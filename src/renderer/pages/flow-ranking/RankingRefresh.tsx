import { useEffect, useEffectEvent } from 'react';
import { FLOW_RANKING_REFRESH_SECONDS } from '@/http/flow/flow-queries';
import { RefreshControl } from '../../shared/market-parts/refresh/RefreshControl';
import { onTradingDayFetch } from '../../shared/market-parts/refresh/trading-day-start';
import { useRefreshControl } from '../../shared/market-parts/refresh/use-refresh-control';

/** Renews the ranking while the market is open, and says how current it is. */
export function RankingRefresh({ onRefresh }: { onRefresh: () => Promise<unknown> }) {
  const { controlState, refresh, toggleAuto } = useRefreshControl({
    interval: FLOW_RANKING_REFRESH_SECONDS,
    onRefresh,
    onError: (error) => console.warn('刷新异动排行失败', error),
  });
  const renewForDay = useEffectEvent(() => void onRefresh().catch(() => {}));
  useEffect(() => onTradingDayFetch(() => renewForDay()), []);
  return (
    <RefreshControl
      state={controlState}
      onRefresh={refresh}
      onToggleAutoRefresh={toggleAuto}
      embedded
      className="border-0"
    />
  );
}
