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
}

const PORTION = 6;

/** A page with a card for every product, as many side by side as have room. */
export function OverviewFrame({ cards, activeTab, failure, outdatedSince, onRetry, ...props }: Props) {
  const drawn = usePortions(cards?.length ?? 0, PORTION);
  if (!cards) {
    return failure ? (
      <LoadFailed title={props.failureText} error={failure} onRetry={onRetry} className="h-full" />
    ) : (
      <Loading text={props.loadingText} className="h-full" />
    );
  }
  return (
    <main>
      {props.toolbar}
      {outdatedSince !== null && <FailedRefreshNotice since={outdatedSince} onRetry={onRetry} />}
      <OverviewContent
        activeTab={activeTab}
        total={props.total}
        isEmpty={cards.length === 0}
        emptyText={props.emptyText}
      >
        <div className="grid grid-cols-[repeat(auto-fill,minmax(min(100%,21rem),1fr))] gap-2.5 p-3">
          {cards.slice(0, drawn)}
        </div>
      </OverviewContent>
    </main>
  );
}
