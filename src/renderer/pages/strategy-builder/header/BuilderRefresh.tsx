import { memo } from 'react';
import { toast } from '@/components/toast/toast';
import { RefreshControl } from '../../../shared/market-parts/refresh/RefreshControl';
import { useRefreshControl } from '../../../shared/market-parts/refresh/use-refresh-control';

/** Renews the market while it is open, and says how current it is. */
export const BuilderRefresh = memo(function BuilderRefresh({
  onRefresh,
}: {
  onRefresh: () => Promise<unknown>;
}) {
  const { controlState, refresh, toggleAuto } = useRefreshControl({
    interval: 30,
    cooldown: 10,
    autoStartImmediately: false,
    onRefresh,
    onUnavailable: () => toast('休市中', { description: '当前为非交易时间，无法刷新' }),
    onError: (error) => console.warn('刷新策略行情失败', error),
  });
  return (
    <RefreshControl
      state={controlState}
      onRefresh={refresh}
      onToggleAutoRefresh={toggleAuto}
      embedded
      className="border-0"
    />
  );
});
