import { memo } from 'react';
import { createPortal } from 'react-dom';
import { isTradeTime } from '@/shared-core/calendar/trade-time';
import { isEtfProduct, type ProductProfile } from '@/shared-core/products/product-profile';
import { useSidebarHeaderActionsHost } from '../../../ground/navigation/sidebar-header-actions';
import { RefreshControl } from './RefreshControl';
import { useRefreshControl } from './use-refresh-control';

interface Props {
  /** Its hours decide when there is anything new. */
  profile: ProductProfile;
  /** Rejects when it fails. */
  onRefresh: () => Promise<unknown>;
  /** Seconds between refreshes by hand. */
  cooldown?: number;
}

const isTrading = (profile: ProductProfile) =>
  isTradeTime({
    exchange: profile.exchange,
    hasNightTrading: profile.hasNightTrading,
    ...(isEtfProduct(profile) && { market: 'equity' }),
  });

/** Renews what is shown of a product. In a sidebar it stands in the header, where that has room for it. */
export const MarketRefreshControl = memo(function MarketRefreshControl({
  profile,
  onRefresh,
  cooldown = 30,
}: Props) {
  const header = useSidebarHeaderActionsHost();
  const { controlState, refresh, toggleAuto } = useRefreshControl({
    onRefresh,
    cooldown,
    checkTradingHours: () => isTrading(profile),
    autoStartImmediately: false,
    onError: (error) => console.warn(`刷新 ${profile.productUnd} 行情失败`, error),
  });
  const control = (
    <RefreshControl embedded state={controlState} onRefresh={refresh} onToggleAutoRefresh={toggleAuto} />
  );
  if (!header?.available) return <div className="flex justify-end">{control}</div>;
  return header.host && createPortal(control, header.host);
});
