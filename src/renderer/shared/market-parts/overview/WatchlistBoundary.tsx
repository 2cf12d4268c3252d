import type { ReactNode } from 'react';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { RetryNotice } from '@/components/query-state/RetryNotice';
import { useWatchlist } from '../../watchlist/account-watchlist';
import type { MarketFilterTab } from '../filters/market-filter';

interface Props {
  activeTab: MarketFilterTab;
  children: ReactNode;
}

/** Products that the tab of the watchlist narrows to it: there they wait until it is known. */
export function WatchlistBoundary({ activeTab, children }: Props) {
  const { items, isLoading, error, refetch } = useWatchlist();
  if (activeTab !== 'watchlist') return children;
  if (isLoading) return <Loading text="加载自选" />;
  if (error && items.length === 0) return <LoadFailed title={error} onRetry={refetch} className="py-16" />;
  return (
    <>
      {error && <RetryNotice onRetry={refetch}>自选刷新失败，仍按上次的自选显示</RetryNotice>}
      {children}
    </>
  );
}
