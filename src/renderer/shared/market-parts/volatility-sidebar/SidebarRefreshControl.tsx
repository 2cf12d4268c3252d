/*
 * Connects a refresh control to the callbacks it is given and places it by what the sidebar header
 * offers: inline without a header or room in it, otherwise through a portal into the header.
 */
import { createPortal } from 'react-dom';
import { toast } from '@/components/toast/toast';
import { useSidebarHeaderActionsHost } from '../../../ground/navigation/sidebar-header-actions';
import { RefreshControl } from '../refresh/RefreshControl';
import { useRefreshControl } from '../refresh/use-refresh-control';

interface Props {
  /** Rejects when it fails. */
  onRefresh: () => Promise<unknown>;
  checkTradingHours: () => boolean;
}

/** Stands in the header of the surrounding sidebar, where that has room for it. */
export function SidebarRefreshControl(props: Props) {
  const header = useSidebarHeaderActionsHost();
  const { controlState, refresh, toggleAuto } = useRefreshControl({
    ...props,
    autoStartImmediately: false,
    onUnavailable: () => toast.info('休市中', { description: '当前为非交易时间，无法刷新' }),
    onError: (error) => console.warn('刷新波动率侧边栏失败', error),
  });
  const control = (
    <RefreshControl embedded state={controlState} onRefresh={refresh} onToggleAutoRefresh={toggleAuto} />
  );
  if (!header?.available) return <div className="flex justify-end">{control}</div>;
  // An available header may not have its host element yet; until then nothing is drawn, rather
  // than the control showing inline first.
  return header.host && createPortal(control, header.host);
}
