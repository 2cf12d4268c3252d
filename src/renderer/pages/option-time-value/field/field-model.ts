import type { TimeValueMetric } from '@/http/time-value/time-value-api';
import type { TimeValuePoint } from '@/http/time-value/time-value-contract';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import { EXCHANGE_ORDER } from '../model/texts';

export interface FieldRow {
  readonly symbol: string;
  readonly name: string;
  readonly exchange: string;
  /** By their days left; those without any last. */
  readonly points: readonly TimeValuePoint[];
}

export interface FieldSample {
  readonly value: number;
  readonly opacity: number;
}

/** The days that the field spans. */
export interface DayRange {
  readonly minDays: number;
  readonly maxDays: number;
}

const daysOf = ({ x }: TimeValuePoint) => x ?? Number.POSITIVE_INFINITY;

/** A row a product, by exchange and code. */
export function fieldRows(points: readonly TimeValuePoint[]): FieldRow[] {
  const rows = new Map<string, TimeValuePoint[]>();
  for (const point of points) {
    const row = rows.get(point.symbol);
    if (row) row.push(point);
    else rows.set(point.symbol, [point]);
  }
  return [...rows.values()]
    .map((row) => {
      const { symbol, name, exchange } = row[0]!;
      return { symbol, name, exchange, points: row.toSorted((a, b) => daysOf(a) - daysOf(b) || 0) };
    })
    .sort(
      (a, b) =>
        EXCHANGE_ORDER.indexOf(a.exchange) - EXCHANGE_ORDER.indexOf(b.exchange) ||
        a.symbol.localeCompare(b.symbol),
    );
}

export function dayRange(points: readonly TimeValuePoint[]): DayRange {
  const days = points.map(({ x }) => x).filter(isFiniteNumber);
  return {
    maxDays: Math.max(30, ...days) * 1.035,
    minDays: days.length > 0 ? Math.max(0, Math.floor(Math.min(...days) / 5) * 5) : 0,
  };
}

/** The value that is painted in the last colour. */
export function capOf(points: readonly TimeValuePoint[], metric: TimeValueMetric): number {
  if (metric !== 'time_value_cny') return metric === 'decay_24h_pct' ? 20 : 1;
  const values = points
    .map(({ value }) => value)
    .filter(isFiniteNumber)
    .sort((a, b) => a - b);
  return Math.max(1, values[Math.floor(0.95 * values.length)] ?? 1);
}

/** The place of a day between the field's edges, 0 to 1: near days have more room. */
export function logX(days: number, { maxDays, minDays }: DayRange): number {
  const start = Math.log(1 + minDays);
  return (Math.log(1 + Math.max(0, days)) - start) / (Math.log(1 + maxDays) - start);
}

export const smooth = (x: number) => x * x * (3 - 2 * x);

/** A month's own colour reaches as far as this; beyond the last month it fades out until the second. */
const [MARK_REACH, EDGE_REACH] = [0.013, 0.035];

/**
 * What a row shows at ascending places between its months. A month without a value leaves a gap; beyond the first and
 * the last one nothing is claimed.
 */
export function sampleRow(
  points: readonly TimeValuePoint[],
  places: readonly number[],
  range: DayRange,
): (FieldSample | undefined)[] {
  const months = points
    .filter(({ x }) => isFiniteNumber(x) && x >= 0)
    .map(({ x, value }) => ({ at: logX(x!, range), value: isFiniteNumber(value) ? value : undefined }));
  let next = 0;
  return places.map((place) => {
    if (months.length === 0) return undefined;
    while (next < months.length && months[next]!.at < place) next++;
    const left = months[Math.max(0, next - 1)]!;
    const right = months[Math.min(next, months.length - 1)]!;
    const nearer = Math.abs(place - left.at) < Math.abs(right.at - place) ? left : right;
    const distance = Math.abs(place - nearer.at);
    if (distance < MARK_REACH && nearer.value !== undefined) return { value: nearer.value, opacity: 1 };
    if (left.value === undefined || right.value === undefined) return undefined;
    if (right.at - left.at < 1e-6) {
      if (distance >= EDGE_REACH) return undefined;
      const faded = smooth(Math.max(0, (distance - MARK_REACH) / (EDGE_REACH - MARK_REACH)));
      return { value: left.value, opacity: 1 - faded };
    }
    const share = smooth(Math.min(1, Math.max(0, (place - left.at) / (right.at - left.at))));
    return { value: left.value * (1 - share) + right.value * share, opacity: 1 };
  });
}

export function nearestPoint(row: FieldRow, place: number, range: DayRange): TimeValuePoint | undefined {
  let nearest: TimeValuePoint | undefined;
  let least = Number.POSITIVE_INFINITY;
  for (const point of row.points) {
    if (point.x === null) continue;
    const distance = Math.abs(logX(point.x, range) - place);
    if (distance < least) [nearest, least] = [point, distance];
  }
  return nearest;
}

/** The user's month if it is there, else the one that ends first and has a value. */
export function selectMonth(
  points: readonly TimeValuePoint[],
  selected: string | undefined,
): TimeValuePoint | undefined {
  const valued = points.filter(({ value }) => value !== null);
  return (
    points.find(({ series }) => series === selected) ??
    valued.reduce<TimeValuePoint | undefined>(
      (first, point) => (first && daysOf(first) <= daysOf(point) ? first : point),
      undefined,
    ) ??
    points[0]
  );
}

const TICKS = [0, 1, 3, 7, 15, 30, 60, 90, 180, 365, 730];
const TICK_DISTANCE = 30;

/** The days that are written above the field. */
export function dayTicks(range: DayRange, width: number): { day: number; x: number }[] {
  const { minDays, maxDays } = range;
  const days = [...new Set([minDays, ...TICKS])].filter((day) => day >= minDays && day <= maxDays);
  return days
    .sort((a, b) => a - b)
    .map((day) => ({ day, x: logX(day, range) * width }))
    .filter(({ x }, at, all) => at === 0 || x - all[at - 1]!.x > TICK_DISTANCE);
}
