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
  return rows;
}

export const toRows = (length: number, named: Readonly<Record<string, Column>>): IndicatorRow[] =>
  writeRows([], length, named);
