import type { Column } from '@/shared-core/series/averages';
import type { Bar } from '../bar';
import type { IndicatorRow } from '../contract';

/** One number a bar; NaN where there is none. */
export function columnOf(bars: readonly Bar[], read: (bar: Bar, index: number) => number): Column {
  const column = new Float64Array(bars.length);
  for (let i = 0; i < bars.length; i++) column[i] = read(bars[i] as Bar, i);
  return column;
}

export const closesOf = (bars: readonly Bar[]) => columnOf(bars, (bar) => bar.close);

export const volumesOf = (bars: readonly Bar[]) => columnOf(bars, (bar) => bar.volume ?? 0);

/** The close before each bar; the first bar's own. */
export const previousClosesOf = (bars: readonly Bar[]) =>
  columnOf(bars, (bar, i) => (bars[i - 1] ?? bar).close);

/** The values of `count` bars before. */
export function shifted(column: Column, count: number): Column {
  return column.map((_, i) => column[i - count] ?? Number.NaN);
}

/** Each window is added up afresh: what is compared with 0 must not carry the rest of earlier windows. */
export function sumOver(column: Column, period: number): Column {
  return column.map((_, i) => {
    if (i < period - 1) return Number.NaN;
    let sum = 0;
    for (let at = i - period + 1; at <= i; at++) sum += column[at]!;
    return sum;
  });
}

const columnsOfRows = new WeakMap<readonly IndicatorRow[], Readonly<Record<string, Column>>>();

/**
 * One key's values in a stretch of rows; NaN where there is none. Charts walk thousands of them at every tick, and
 * numbers side by side are read far quicker than records.
 */
export function valuesOf(rows: readonly IndicatorRow[], key: string, from: number, to: number): Column {
  const column = columnsOfRows.get(rows)?.[key];
  if (column) return column.subarray(from, to);
  const values = new Float64Array(Math.max(0, Math.min(to, rows.length) - from));
  for (let i = 0; i < values.length; i++) {
    const value = rows[from + i]?.[key];
    values[i] = typeof value === 'number' ? value : Number.NaN;
  }
  return values;
}

/** The lowest and the highest value of a stretch; the lowest lies above the highest when there is none. */
export function outermost(values: Column, from = 0, to = values.length): [lowest: number, highest: number] {
  let lowest = Number.POSITIVE_INFINITY;
  let highest = Number.NEGATIVE_INFINITY;
  for (let i = from; i < to; i++) {
    const value = values[i]!;
    if (value < lowest && value > Number.NEGATIVE_INFINITY) lowest = value;
    if (value > highest && value < Number.POSITIVE_INFINITY) highest = value;
  }
  return [lowest, highest];
}

/** Adds a row for every further bar, without the keys that have no value there. */
export function writeRows(
  rows: IndicatorRow[],
  length: number,
  named: Readonly<Record<string, Column>>,
): IndicatorRow[] {
  const entries = Object.entries(named);
  for (let i = rows.length; i < length; i++) {
    const row: IndicatorRow = {};
    for (const [key, column] of entries) {
      const value = column[i]!;
      if (Number.isFinite(value)) row[key] = value;
    }
    rows.push(row);
  }
  columnsOfRows.set(rows, named);
  return rows;
}

export const toRows = (length: number, named: Readonly<Record<string, Column>>): IndicatorRow[] =>
  writeRows([], length, named);
