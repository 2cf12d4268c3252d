import type { RowData } from '@tanstack/react-table';
import { DataTable, type DataTableProps } from '@/components/data-table/DataTable';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { TRADING_TABLE_VIRTUALIZATION } from './virtualization';

/** How the user has arranged a table, and what keeps his changes. */
type Arrangement<T extends RowData> = Pick<
  DataTableProps<T>,
  | 'sorting'
  | 'onSortingChange'
  | 'columnOrder'
  | 'onColumnOrderChange'
  | 'columnSizing'
  | 'onColumnSizingChange'
  | 'columnVisibility'
>;

type TradingTableProps<T extends RowData> = DataTableProps<T> & {
  arrangement: Arrangement<T>;
  /** What the table says when there is nothing in it. */
  emptyTitle: string;
};

/** A table of the account's records, as long as the day brings them and arranged as the user likes. */
export function TradingTable<T extends RowData>({ arrangement, emptyTitle, ...own }: TradingTableProps<T>) {
  return (
    <DataTable
      className="min-h-0 flex-1 [container-type:size]"
      stickyHeader="container"
      virtualization={TRADING_TABLE_VIRTUALIZATION}
      enableSorting
      sorting={arrangement.sorting}
      onSortingChange={arrangement.onSortingChange}
      enableColumnDnD
      columnOrder={arrangement.columnOrder}
      onColumnOrderChange={arrangement.onColumnOrderChange}
      enableColumnResizing
      columnSizing={arrangement.columnSizing}
      onColumnSizingChange={arrangement.onColumnSizingChange}
      columnVisibility={arrangement.columnVisibility}
      emptyState={<EmptyDataState variant="inline" title={emptyTitle} />}
      {...own}
    />
  );
}
