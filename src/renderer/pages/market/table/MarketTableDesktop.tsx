import { useMemo } from 'react';
import type { ColumnConfigEntry } from '@/components/column-config/column-list';
import { StickyTable } from '@/components/data-table/StickyTable';
import type { DataTableSorting } from '@/components/data-table/table-model';
import type { MarketRow } from '../data/live-market';
import type { MarketSorting } from '../settings';
import { applyMarketColumnConfig } from './column-settings';
import { MARKET_TABLE_PINNING } from './columns';
import { useSortedMarketRows } from './live-sort';
import { type MarketTableUi, MarketTableUiContext } from './table-context';

const DESKTOP_ROW_HEIGHT = 48;

interface Props {
  dataSource: readonly MarketRow[];
  sorting: MarketSorting | null;
  onSortingChange: (sorting: MarketSorting | null) => void;
  columnConfig: readonly ColumnConfigEntry[];
  emptyTitle?: string;
  ui: MarketTableUi;
}

const rowId = (row: MarketRow) => row.product;
const tint = ({ original }: { original: MarketRow }) =>
  original.is_overseas === 1 ? 'bg-overseas-row' : undefined;

/** One row for each product, at its main month. */
export function MarketTableDesktop({
  dataSource,
  sorting,
  onSortingChange,
  columnConfig,
  emptyTitle,
  ui,
}: Props) {
  const columns = useMemo(() => applyMarketColumnConfig(columnConfig), [columnConfig]);
  const data = useSortedMarketRows(dataSource, sorting);
  const report = ([first]: DataTableSorting) =>
    onSortingChange(first ? { field: first.id, order: first.desc ? 'descend' : 'ascend' } : null);
  return (
    <MarketTableUiContext value={ui}>
      <StickyTable
        ariaLabel="市场行情"
        data={data}
        columns={columns}
        getRowId={rowId}
        pinning={MARKET_TABLE_PINNING}
        rowHeight={DESKTOP_ROW_HEIGHT}
        overscan={1}
        emptyTitle={emptyTitle}
        sorting={sorting ? [{ id: sorting.field, desc: sorting.order === 'descend' }] : []}
        onSortingChange={report}
        manualSorting
        onRowClick={(row) => ui.onOpenChart(row.original)}
        getRowClassName={tint}
      />
    </MarketTableUiContext>
  );
}
