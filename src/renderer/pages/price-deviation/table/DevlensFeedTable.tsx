import { useMemo } from 'react';
import { DataTable } from '@/components/data-table/DataTable';
import type { DataTableRecordRow } from '@/components/data-table/table-model';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import type { DevlensEpisode } from '@/http/deviations/deviations-contract';
import { cn } from '@/ui/cn';
import { isCurrent } from '../model/event-state';
import { createFeedColumns, type FeedContext } from './feed-columns';

interface Props extends FeedContext {
  episodes: readonly DevlensEpisode[];
  selectedId: string | undefined;
  loading: boolean;
  emptyLabel: string;
  emptyHint: string;
  isNew: (id: string) => boolean;
  onSelect: (id: string) => void;
}

const NEWEST_FIRST = [{ id: 'last_seen', desc: true }];

/** The events, the latest first. */
export function DevlensFeedTable(props: Props) {
  const { episodes, catalog, names, state, watched, onToggleWatch, selectedId, isNew } = props;
  const columns = useMemo(
    () => createFeedColumns({ catalog, names, state, watched, onToggleWatch }),
    [catalog, names, state, watched, onToggleWatch],
  );
  return (
    <DataTable
      ariaLabel="定价偏差事件"
      className="h-full"
      data={episodes}
      columns={columns}
      enableSorting
      initialSorting={NEWEST_FIRST}
      stickyHeader="container"
      getRowId={({ id }) => id}
      loading={props.loading && episodes.length === 0}
      emptyState={<EmptyDataState title={props.emptyLabel} description={props.emptyHint} />}
      onRowClick={({ id }: DataTableRecordRow<DevlensEpisode>) => props.onSelect(id)}
      getRowClassName={({ id, original }: DataTableRecordRow<DevlensEpisode>) =>
        cn(
          'cursor-pointer border-b transition-colors duration-1000',
          !isCurrent(original, state) && 'opacity-70',
          id === selectedId && 'bg-muted shadow-[inset_2px_0_0_var(--primary)]',
          isNew(id) && 'bg-down/16',
        )
      }
    />
  );
}
