import type { ReactNode } from 'react';
import { Loading } from '@/components/query-state/Loading';
import { useWatchlist } from '../../watchlist/account-watchlist';
import type { MarketFilterTab } from '../filters/market-filter';
import { OverviewFailure } from './OverviewFailure';

interface Props {
  activeTab: MarketFilterTab;
  children: ReactNode;
}

/** Products that the tab of the watchlist narrows to it: there they wait until it is known. */
export function WatchlistBoundary({ activeTab, children }: Props) {
  const { isLoading, error, refetch } = useWatchlist();
  if (activeTab !== 'watchlist') return children;
  if (isLoading) return <Loading text="加载自选" />;
  return error ? <OverviewFailure error={error} retry={refetch} /> : children;
}
