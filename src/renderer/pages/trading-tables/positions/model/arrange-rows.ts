import type { DataTableSorting } from '@/components/data-table/table-model';
import { formatDirection } from '@/ctp-trading/vocabulary/directions';
import { HEDGE_FLAG_OPTIONS, labelOf } from '../../../../shared/order-tickets/ticket/order-options';
import type { PositionColumnId } from '../position-column-config';
import { isLiveField, type LiveField, type Market, readRowFigure } from './live-figures';
import { buildPositionGroupRows, type PositionTableRow } from './position-groups';
import type { PositionRow } from './position-row';

export type SortValue = string | number | null;

const byName = new Intl.Collator('zh-CN', { numeric: true });

type StillColumn = Exclude<PositionColumnId, LiveField | 'capitalRatio'>;

/** What a column sorts by; null stands last in either direction. */
const SORT_VALUES: Readonly<Record<StillColumn, (row: PositionTableRow) => SortValue>> = {
  instrument: (row) => (row.kind === 'group' ? row.underlyingLabel : row.instrumentId),
  direction: (row) => (row.kind === 'group' ? null : formatDirection(row.posDirection)),
  hedge: (row) => (row.kind === 'group' ? null : labelOf(HEDGE_FLAG_OPTIONS, row.hedgeFlag)),
  position: (row) => row.position,
  ydPosition: (row) => row.ydPosition,
  todayPosition: (row) => row.todayPosition,
  positionAvgPrice: (row) => (row.kind === 'group' ? null : row.positionAvgPrice),
  openAvgPrice: (row) => (row.kind === 'group' ? null : row.openAvgPrice),
  useMargin: (row) => row.useMargin,
  exchange: (row) => row.exchangeId,
};

function compare(a: string | number, b: string | number): number {
  return typeof a === 'number' && typeof b === 'number' ? a - b : byName.compare(String(a), String(b));
}

/** Equal rows stay as they stand. */
export function sortRows<Row>(
  rows: readonly Row[],
  desc: boolean,
  readValue: (row: Row) => SortValue,
): Row[] {
  const valued = rows.map((row) => ({ row, value: readValue(row) }));
  valued.sort(({ value: a }, { value: b }) => {
    if (a === null || b === null) return Number(a === null) - Number(b === null);
    return desc ? compare(b, a) : compare(a, b);
  });
  return valued.map(({ row }) => row);
}

interface Arrangement {
  readonly isGrouped: boolean;
  readonly sorting: DataTableSorting;
  /** Without equity no position has a part in it to sort by. */
  readonly hasEquity: boolean;
}

/** The rows of the table in their order: products first where they are grouped, then the positions inside each. */
export function arrangeRows(
  positions: readonly PositionRow[],
  { isGrouped, sorting: [sort], hasEquity }: Arrangement,
  market: Market,
): readonly PositionTableRow[] {
  const rows = isGrouped ? buildPositionGroupRows(positions) : positions;
  if (!sort) return rows;
  const { id, desc } = sort;
  const readValue = (row: PositionTableRow): SortValue => {
    if (isLiveField(id)) return readRowFigure(row, id, market);
    if (id === 'capitalRatio') return hasEquity ? row.useMargin : null;
    return Object.hasOwn(SORT_VALUES, id) ? SORT_VALUES[id as StillColumn](row) : null;
  };
  return sortRows<PositionTableRow>(rows, desc, readValue).map((row) =>
    row.kind === 'group' ? { ...row, subRows: sortRows(row.subRows, desc, readValue) } : row,
  );
}
