/*
 * Lists the user's saved filters as cards, or explains why there are none to show. The parent
 * passes in the result of useSavedFilters, so this component loads nothing by itself and hands on
 * applying and removing.
 */
import { LockIcon } from 'lucide-react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { Loading } from '@/components/query-state/Loading';
import { QueryStateBoundary } from '@/components/query-state/QueryStateBoundary';
import type { SavedFlowFilter } from '@/http/flow/flow-contract';
import { AdvancedFilterCard } from './AdvancedFilterCard';
import type { useSavedFilters } from './use-saved-filters';

interface Props {
  /**
   * Derived from the hook, so a change to what it returns is checked here too.
   */
  saved: ReturnType<typeof useSavedFilters>;
  onApply: (filter: SavedFlowFilter) => void;
}

export function SavedFilters({ saved, onApply }: Props) {
  // Comes before the boundary, so that a user who is not signed in is asked to sign in and not
  // told that nothing is saved.
  if (!saved.isAuthenticated) {
    return <EmptyDataState variant="compact" icon={<LockIcon />} title="请登录后查看已保存的过滤器" />;
  }
  // A refetch lays nothing over the cards. The id serves both as the key of a card and as the
  // argument for removing it.
  return (
    <QueryStateBoundary
      query={saved.query}
      overlayOnRefetch={false}
      loadingFallback={<Loading />}
      emptyFallback={
        <EmptyDataState title="暂无已保存的过滤器" description='在"当前过滤"中设置条件后可保存' />
      }
    >
      {(filters) => (
        <ul className="flex flex-col gap-2">
          {filters.map((filter) => (
            <AdvancedFilterCard
              key={filter.id}
              filter={filter}
              onApply={onApply}
              onDelete={() => void saved.remove(filter.id)}
            />
          ))}
        </ul>
      )}
    </QueryStateBoundary>
  );
}
