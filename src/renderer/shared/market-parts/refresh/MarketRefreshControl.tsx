import { memo } from 'react';
import { createPortal } from 'react-dom';
import { isForeignExchange, isTradeTime } from '@/shared-core/calendar/trade-time';
import { HOUR_MS, weekdayOf } from '@/shared-core/clock';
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

/** From Monday to Saturday, at about six in the morning. The break of each day is left out. */
const isForeignWeek = () => [1, 2, 3, 4, 5].includes(weekdayOf(Date.now() - 6 * HOUR_MS));

const isTrading = (profile: ProductProfile) =>
  isForeignExchange(profile.exchange)
    ? isForeignWeek()
    : isTradeTime({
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
