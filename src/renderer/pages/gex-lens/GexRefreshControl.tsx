import { toast } from '@/components/toast/toast';
import { RefreshControl } from '../../shared/market-parts/refresh/RefreshControl';
import { useRefreshControl } from '../../shared/market-parts/refresh/use-refresh-control';

/** How current the exposures are. It draws itself anew every second, and nothing else with it. */
export function GexRefreshControl({ onRefresh }: { onRefresh: () => Promise<unknown> }) {
  const { controlState, refresh, toggleAuto } = useRefreshControl({
    onRefresh,
    onUnavailable: () => toast('休市中', { description: '当前为非交易时间，无法刷新' }),
    onError: (error) => console.warn('刷新 GEX 透镜失败', error),
  });
  return (
    <RefreshControl embedded state={controlState} onRefresh={refresh} onToggleAutoRefresh={toggleAuto} />
  );
}
