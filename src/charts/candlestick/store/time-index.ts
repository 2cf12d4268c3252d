/*
 * Converts between the position of a bar in the list and a time, for whole and fractional
 * positions, inside the list and past its ends. Inside, whole positions read or search the bars
 * and fractional ones are interpolated between two neighbours. Outside, shifted and stepsBetween
 * walk in periods, while outerSpacing gives the fractional pair its slope. The list must be sorted
 * by ascending time, as the lookups use a binary search. An empty list gives null for a time and 0
 * for an index.
 */
import { DAY_MS, HOUR_MS, MINUTE_MS, SECOND_MS } from '@/shared-core/clock';
import type { Bar, Period } from '../bar';
import { binarySearchNearest } from '../utils/nearest';

/*
 * Bars stand side by side whatever time lies between them. Beyond the ends whole indexes go on by the period,
 * fractional ones by the distance of the two outermost bars.
 */

const UNITS = {
  second: SECOND_MS,
  minute: MINUTE_MS,
  hour: HOUR_MS,
  day: DAY_MS,
  week: 7 * DAY_MS,
} as const;

/**
 * Units up to a week are fixed lengths in milliseconds; months and years move the date on the
 * local calendar.
 */
function shifted(timestamp: number, { type, span }: Period, steps: number): number {
  if (type !== 'month' && type !== 'year') return timestamp + steps * span * UNITS[type];
  const date = new Date(timestamp);
  if (type === 'year') {
    // February 29 moved to a common year rolls over to March 1.
    date.setFullYear(date.getFullYear() + steps * span);
    return date.getTime();
  }
  const day = date.getDate();
  // The day goes to 1 first, or setMonth would overflow: January 31 plus one month would ask for
  // February 31 and land in March. Afterwards the day is put back, cut to the length of the new
  // month.
  date.setDate(1);
  date.setMonth(date.getMonth() + steps * span);
  // Day 0 of the following month is the last day of this one.
  const lastDay = new Date(date.getFullYear(), date.getMonth() + 1, 0).getDate();
  date.setDate(Math.min(day, lastDay));
  return date.getTime();
}

function stepsBetween(from: number, to: number, { type, span }: Period): number {
  // Rounding down goes toward the past, so half a period before the start is step -1, not 0.
  if (type !== 'month' && type !== 'year') return Math.floor((to - from) / (span * UNITS[type]));
  const start = new Date(from);
  const end = new Date(to);
  const years = end.getFullYear() - start.getFullYear();
  // Only calendar fields count here: January 31 to February 1 is one month, January 1 to January
  // 31 none.
  return Math.floor((type === 'year' ? years : years * 12 + end.getMonth() - start.getMonth()) / span);
}

export function dataIndexToTimestamp(
  bars: readonly Bar[],
  period: Period | null,
  index: number,
): number | null {
  const first = bars[0];
  const last = bars.at(-1);
  if (!first || !last) return null;
  // The index has to be whole: a fractional one finds no bar here and would be taken for a place
  // beyond the ends.
  const bar = bars[index];
  if (bar) return bar.timestamp;
  if (!period) return null;
  return index < 0
    ? shifted(first.timestamp, period, index)
    : shifted(last.timestamp, period, index - (bars.length - 1));
}

export function timestampToDataIndex(bars: readonly Bar[], period: Period | null, timestamp: number): number {
  const first = bars[0];
  const last = bars.at(-1);
  if (!first || !last) return 0;
  if (period && timestamp > last.timestamp) {
    return bars.length - 1 + stepsBetween(last.timestamp, timestamp, period);
  }
  if (period && timestamp < first.timestamp) return stepsBetween(first.timestamp, timestamp, period);
  return binarySearchNearest(bars, 'timestamp', timestamp);
}

/** Distance of the two bars at one end, when they can tell it. */
function outerSpacing(bars: readonly Bar[], end: 'first' | 'last'): number {
  // With a single bar one of the two lookups misses at either end, and the distance is 0.
  const at = end === 'first' ? 1 : bars.length - 1;
  const later = bars[at];
  const earlier = bars[at - 1];
  return later && earlier ? later.timestamp - earlier.timestamp : 0;
}

export function floatIndexToTimestamp(
  bars: readonly Bar[],
  period: Period | null,
  index: number,
): number | null {
  const first = bars[0];
  const last = bars.at(-1);
  if (!first || !last) return null;
  const lastIndex = bars.length - 1;
  if (index > lastIndex || index < 0) {
    const spacing = outerSpacing(bars, index < 0 ? 'first' : 'last');
    // A distance of 0 falls through to the steps by period below.
    if (spacing > 0) {
      const [start, steps] = index < 0 ? [first.timestamp, index] : [last.timestamp, index - lastIndex];
      return Math.round(start + steps * spacing);
    }
  }
  const whole = Math.floor(index);
  const before = dataIndexToTimestamp(bars, period, whole);
  if (before === null || whole === index) return before;
  const after = dataIndexToTimestamp(bars, period, whole + 1);
  return after === null ? before : Math.round(before + (after - before) * (index - whole));
}

export function timestampToFloatIndex(bars: readonly Bar[], timestamp: number): number {
  const first = bars[0];
  const last = bars.at(-1);
  if (!first || !last) return 0;
  const lastIndex = bars.length - 1;
  if (timestamp > last.timestamp) {
    const spacing = outerSpacing(bars, 'last');
    return spacing > 0 ? lastIndex + (timestamp - last.timestamp) / spacing : lastIndex;
  }
  if (timestamp < first.timestamp) {
    const spacing = outerSpacing(bars, 'first');
    return spacing > 0 ? (timestamp - first.timestamp) / spacing : 0;
  }
  const nearest = binarySearchNearest(bars, 'timestamp', timestamp);
  // The nearest bar may lie after the time, but interpolation starts from the one at or before it.
  // With bars at 11 and 100 minutes, minute 80 is nearest to 100 and steps back to 11. Times
  // before the first bar have returned above, so this can't reach -1.
  const index = bars[nearest]!.timestamp > timestamp ? nearest - 1 : nearest;
  const bar = bars[index]!;
  const next = bars[index + 1];
  if (!next) return index;
  return index + Math.min((timestamp - bar.timestamp) / (next.timestamp - bar.timestamp), 1);
}
