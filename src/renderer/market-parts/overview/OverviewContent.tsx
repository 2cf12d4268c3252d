import type { ReactNode } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { Loading } from '@/components/query-state/Loading';
import { DefaultErrorFallback } from '@/components/query-state/QueryStateBoundary';
import { useWatchlist } from '../../watchlist/account-watchlist';
import type { MarketFilterTab } from '../filters/market-filter';

export const OverviewFailure = ({ error, retry }: { error: unknown; retry: () => unknown }) => (
  <div className="flex items-center justify-center py-16">
    <DefaultErrorFallback error={error} retry={() => void retry()} />
  </div>
);

interface Props {
  activeTab: MarketFilterTab;
  /** Nothing passes the filters. */
  isEmpty: boolean;
  emptyText?: string;
  children: ReactNode;
}

/** The products of a page, or why there are none to see. */
export function OverviewContent({ activeTab, isEmpty, emptyText, children }: Props) {
  const watchlist = useWatchlist();
  if (activeTab === 'watchlist' && watchlist.isLoading) return <Loading text="加载自选" />;
  if (activeTab === 'watchlist' && watchlist.error)
    return <OverviewFailure error={watchlist.error} retry={watchlist.refetch} />;
  return isEmpty ? <EmptyDataState variant="compact" title={emptyText} className="m-3" /> : children;
}
