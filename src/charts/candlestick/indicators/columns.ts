import type { Column } from '@/shared-core/series/averages';
import type { Bar } from '../bar';
import type { Indicator, IndicatorRow } from '../contract';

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

/** The furthest value of each window: the highest, or with `sign` -1 the lowest. */
export function extremeOver(column: Column, period: number, sign: 1 | -1): Column {
  // Places whose value can still become the extreme, the present one first.
  const places: number[] = [];
  let first = 0;
  return column.map((value, i) => {
    while (places.length > first && (column[places[places.length - 1]!]! - value) * sign <= 0) places.pop();
    places.push(i);
    if (places[first]! <= i - period) first++;
    return i >= period - 1 ? column[places[first]!]! : Number.NaN;
  });
}

/** The columns and rows of an indicator's last calculation. */
const lastRows = new WeakMap<Indicator, { key: string; columns: Column[]; rows: IndicatorRow[] }>();

const isSame = (a: number, b: number) => a === b || (Number.isNaN(a) && Number.isNaN(b));

function countSame(before: readonly Column[], now: readonly Column[]): number {
  let count = Math.min(before[0]?.length ?? 0, now[0]?.length ?? 0);
  now.forEach((column, c) => {
    const old = before[c]!;
    for (let i = 0; i < count; i++) if (!isSame(old[i]!, column[i]!)) count = i;
  });
  return count;
}

/**
 * One row a bar, without the keys that have no value there. A tick changes the last bar alone: the rows before it
 * stay, for making ten thousands of them takes far longer than the calculation.
 */
export function toRows(
  indicator: Indicator,
  length: number,
  named: Readonly<Record<string, Column>>,
): IndicatorRow[] {
  const keys = Object.keys(named);
  const columns = Object.values(named);
  const key = keys.join();
  const last = lastRows.get(indicator);
  const rows = last?.key === key ? last.rows : [];
  rows.length = Math.min(rows.length, last?.key === key ? countSame(last.columns, columns) : 0);
  for (let i = rows.length; i < length; i++) {
    const row: IndicatorRow = {};
    for (let c = 0; c < keys.length; c++) {
      const value = columns[c]![i]!;
      if (Number.isFinite(value)) row[keys[c]!] = value;
    }
    rows.push(row);
  }
  lastRows.set(indicator, { key, columns, rows });
  return rows;
}
