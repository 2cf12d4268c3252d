import type { ReactNode } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { type MarketFilterTab, NO_PRODUCT_PASSES } from '../filters/market-filter';
import { WatchlistBoundary } from './WatchlistBoundary';

interface Props {
  activeTab: MarketFilterTab;
  /** How many products there are, whatever the filters. */
  total: number;
  /** Nothing passes the filters. */
  isEmpty: boolean;
  /** For when there are no products at all. */
  emptyText?: string;
  filteredText?: string;
  children: ReactNode;
}

/** The products of a page, or why there are none to see. */
export function OverviewContent({ activeTab, total, isEmpty, children, ...texts }: Props) {
  const { emptyText, filteredText = NO_PRODUCT_PASSES } = texts;
  return (
    <WatchlistBoundary activeTab={activeTab}>
      {isEmpty ? (
        <EmptyDataState variant="compact" title={total === 0 ? emptyText : filteredText} className="m-3" />
      ) : (
        children
      )}
    </WatchlistBoundary>
  );
}
