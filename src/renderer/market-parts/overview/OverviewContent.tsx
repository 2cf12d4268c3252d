/*
 * Chooses what stands in the body of a page: a loading text, a failure with a retry, an empty
 * state or the children. The state of the watchlist matters only while its tab is active; on other
 * tabs `isEmpty` alone decides.
 */
import type { ReactNode } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { Loading } from '@/components/query-state/Loading';
import { DefaultErrorFallback } from '@/components/query-state/QueryStateBoundary';
import { useWatchlist } from '../../watchlist/account-watchlist';
import type { MarketFilterTab } from '../filters/market-filter';

interface FailureProps {
  error: unknown;
  /**
   * May return anything, a promise included; the result is discarded.
   */
  retry: () => unknown;
  /** What has failed; the error says why. */
  text?: string;
}

export const OverviewFailure = ({ error, retry, text }: FailureProps) => (
  <div className="flex flex-col items-center gap-3 py-16">
    {text && <p className="text-muted-foreground">{text}</p>}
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
  // Loading and failure are checked before `isEmpty`, because a watchlist that has not arrived
  // could otherwise pass for one without matches.
  if (activeTab === 'watchlist' && watchlist.isLoading) return <Loading text="加载自选" />;
  if (activeTab === 'watchlist' && watchlist.error)
    return <OverviewFailure error={watchlist.error} retry={watchlist.refetch} />;
  return isEmpty ? <EmptyDataState variant="compact" title={emptyText} className="m-3" /> : children;
}
