/*
 * Lays out a page of product cards under its toolbar. Until `cards` is defined, a failure or a
 * loading text takes the whole place, toolbar included. After that the toolbar stays, and the area
 * below it shows the cards, the watchlist's own loading or failure, or an empty state.
 */
import type { ReactNode } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { Loading } from '@/components/query-state/Loading';
import { DefaultErrorFallback } from '@/components/query-state/QueryStateBoundary';
import { useWatchlist } from '../../watchlist/account-watchlist';
import type { MarketFilterTab } from '../filters/market-filter';
import { FailedRefreshNotice } from './FailedRefreshNotice';

interface Props {
  toolbar: ReactNode;
  activeTab: MarketFilterTab;
  loadingText: string;
  emptyText?: string;
  /** Why there are no figures at all. */
  failure: unknown;
  /**
   * Null while the figures are current; otherwise the time handed to the notice above the cards.
   */
  outdatedSince: number | null;
  onRetry: () => unknown;
  /** A card for every product; undefined until the figures have come. */
  cards: readonly ReactNode[] | undefined;
}

/** A page with a card for every product, as many side by side as have room. */
export function OverviewFrame({ cards, activeTab, failure, outdatedSince, onRetry, ...props }: Props) {
  // Called before the early return, as hooks must run in the same order at each render.
  const watchlist = useWatchlist();
  // An empty array passes this check: it means that figures came but no card is left. Once there
  // are cards, `failure` is no longer looked at.
  if (!cards) {
    return failure ? (
      <Failure error={failure} retry={onRetry} />
    ) : (
      <Loading text={props.loadingText} className="h-full" />
    );
  }
  const content = () => {
    if (activeTab === 'watchlist' && watchlist.isLoading) return <Loading text="加载自选" />;
    if (activeTab === 'watchlist' && watchlist.error)
      return <Failure error={watchlist.error} retry={watchlist.refetch} />;
    if (cards.length === 0)
      return <EmptyDataState variant="compact" title={props.emptyText} className="m-3" />;
    return (
      <div className="grid grid-cols-[repeat(auto-fill,minmax(min(100%,21rem),1fr))] gap-2.5 p-3">
        {cards}
      </div>
    );
  };
  return (
    <main>
      {props.toolbar}
      {outdatedSince !== null && <FailedRefreshNotice since={outdatedSince} onRetry={onRetry} />}
      {content()}
    </main>
  );
}

/**
 * Defined after its use, which works because the name is read only when the frame renders.
 */
const Failure = ({ error, retry }: { error: unknown; retry: () => unknown }) => (
  <div className="flex items-center justify-center py-16">
    <DefaultErrorFallback error={error} retry={() => void retry()} />
  </div>
);
