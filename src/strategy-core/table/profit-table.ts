import { formatTime } from '@/shared-core/clock';
import type { OutputType } from '../strategy/output-type';
import type { Strategy } from '../strategy/strategy';
import type { PriceRow } from './price-points';
import type { Timeline, TimelinePoint } from './timeline';

export interface ProfitCell {
  /** In the output type asked for. */
  value: number;
  /** Profit in percent. */
  percent: number;
}

/** Cells by days to expiry, then by price, both as texts. */
export type ProfitCells = Record<string, Record<string, ProfitCell>>;

export interface ProfitTable {
  table: ProfitCells;
  rows: PriceRow[];
  /** Over the finite values; −∞ and +∞ when there is none. */
  maxValue: number;
  minValue: number;
}

export interface TableColumn {
  label: string;
  key: string;
}

/** A price with a cell under the key of each time column. */
export type TableRow = Pick<PriceRow, 'price' | 'percent' | 'showLine'> & {
  [timeKey: string]: ProfitCell | number | boolean | undefined;
};

export interface FormattedTable {
  columns: TableColumn[];
  rows: TableRow[];
  maxValue: number;
  minValue: number;
}

export function calculateStrategyTable(
  strategy: Strategy,
  times: readonly Pick<TimelinePoint, 'dte'>[],
  rows: PriceRow[],
  outputType: OutputType,
): ProfitTable {
  const table: ProfitCells = {};
  let maxValue = Number.NEGATIVE_INFINITY;
  let minValue = Number.POSITIVE_INFINITY;
  for (const { dte } of times) {
    const cells: Record<string, ProfitCell> = {};
    for (const { price } of rows) {
      const cell = strategy.getTheoreticalProfitAs(price, dte, outputType);
      cells[price] = cell;
      if (!Number.isFinite(cell.value)) continue;
      maxValue = Math.max(maxValue, cell.value);
      minValue = Math.min(minValue, cell.value);
    }
    table[dte] = cells;
  }
  return { table, rows, maxValue, minValue };
}

export function formatTableData(
  { showTimes, times }: Timeline,
  rows: readonly PriceRow[],
  table: ProfitCells,
  maxValue: number,
  minValue: number,
): FormattedTable {
  return {
    columns: [
      { label: '标的', key: 'price' },
      { label: '涨幅', key: 'percent' },
      ...times.map(({ value, display }) => ({
        label: showTimes ? display : formatTime(value, 'MM/DD'),
        key: String(value),
      })),
    ],
    rows: rows.map(({ price, percent, showLine }) => ({
      ...Object.fromEntries(times.map(({ value, dte }) => [String(value), table[dte]?.[price]])),
      price,
      percent,
      showLine,
    })),
    maxValue,
    minValue,
  };
}
