import type { DataTableSorting } from '@/components/data-table/table-model';
import { formatDirection } from '@/ctp-trading/vocabulary/directions';
import { type SortValue, sortRows } from '../positions/model/arrange-rows';
import { isRiskField, type RiskMarket, readRiskFigure } from './live-risk';
import {
  buildPositionRiskGroupRows,
  type PositionRiskRow,
  type RiskTableRow,
  riskPositionsIn,
} from './risk-rows';

/** What a column sorts by; null stands last in either direction. */
function readSortValue(row: RiskTableRow, columnId: string, market: RiskMarket): SortValue {
  if (isRiskField(columnId)) return readRiskFigure(riskPositionsIn(row), columnId, market);
  if (columnId === 'position') return row.position;
  if (row.kind === 'group') return columnId === 'instrument' ? row.underlyingLabel : null;
  if (columnId === 'instrument') return row.instrumentId;
  if (columnId === 'direction') return formatDirection(row.posDirection);
  return columnId === 'expiration' ? row.context.expirationDate : null;
}

/** The rows in their order; where underlyings stand together, they and the positions of each. */
export function arrangeRiskRows(
  positions: readonly PositionRiskRow[],
  isGrouped: boolean,
  [sort]: DataTableSorting,
  market: RiskMarket,
): readonly RiskTableRow[] {
  const rows = isGrouped ? buildPositionRiskGroupRows(positions) : positions;
  if (!sort) return rows;
  const read = (row: RiskTableRow) => readSortValue(row, sort.id, market);
  return sortRows<RiskTableRow>(rows, sort.desc, read).map((row) =>
    row.kind === 'group' ? { ...row, subRows: sortRows(row.subRows, sort.desc, read) } : row,
  );
}
