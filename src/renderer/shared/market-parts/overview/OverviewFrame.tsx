import type { ReactNode } from 'react';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { usePortions } from '@/ui/use-portions';
import type { MarketFilterTab } from '../filters/market-filter';
import { OverviewContent } from './OverviewContent';

interface Props {
  toolbar: ReactNode;
  activeTab: MarketFilterTab;
  loadingText: string;
  emptyText?: string;
  failureText?: string;
  /** Why there are no figures at all. */
  failure: unknown;
  outdatedSince: number | null;
  onRetry: () => unknown;
  /** How many products there are, whatever the filters. */
  total: number;
  /** A card for every product that passes them; undefined until the figures have come. */
  cards: readonly ReactNode[] | undefined;
  /** On a wide screen they grow, rather than that there are more in a row. */
  mostColumns: number;
}

const PORTION = 6;

const LEAST_WIDTH = 'min(100%, 21rem)';
const columnsUpTo = (most: number) =>
  `repeat(auto-fill, minmax(max(${LEAST_WIDTH}, (100% - ${most - 1} * 0.625rem) / ${most}), 1fr))`;

/** A page with a card for every product, as many side by side as have room. */
export function OverviewFrame({ cards, activeTab, failure, outdatedSince, onRetry, ...props }: Props) {
  const drawn = usePortions(cards?.length ?? 0, PORTION);
  const content = () => {
    if (cards) {
      return (
        <OverviewContent
          activeTab={activeTab}
          total={props.total}
          isEmpty={cards.length === 0}
          emptyText={props.emptyText}
        >
          <div className="grid gap-2.5 p-3" style={{ gridTemplateColumns: columnsUpTo(props.mostColumns) }}>
            {cards.slice(0, drawn)}
          </div>
        </OverviewContent>
      );
    }
    if (!failure) return <Loading text={props.loadingText} className="flex-1" />;
    return <LoadFailed title={props.failureText} error={failure} onRetry={onRetry} />;
  };
  return (
    <main className="flex min-h-full flex-col">
      {props.toolbar}
      {cards && outdatedSince !== null && <FailedRefreshNotice since={outdatedSince} onRetry={onRetry} />}
      {content()}
    </main>
  );
}
