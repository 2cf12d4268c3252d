import type { TradingHours } from '@/shared-core/calendar/trading-hours';
import { MINUTE_MS, type Moment, parseDay, utcMidnight } from '@/shared-core/clock';
import type { LightChartResolution } from '@/shared-core/series/light-chart-modes';

/** So many trading days each mode shows. */
export const SHOWN_DAYS: Readonly<Record<LightChartResolution, number>> = { '1': 1, '5': 5, '1D': 300 };

/** Daily bars stand at 00:00 UTC of their trading day (YYYYMMDD). */
const dayTime = (tradingDay: string): number => utcMidnight(parseDay(tradingDay) ?? 0);

const minutesOf = (hours: TradingHours, tradingDay: string): number[] =>
  hours.sessionsOf(tradingDay).flatMap(({ start, end }) => {
    const count = Math.max(0, Math.round((end - start) / MINUTE_MS));
    // The first bar ends a minute after the opening, whose own place tells the time.
    return Array.from({ length: count + 1 }, (_, index) => start + index * MINUTE_MS);
  });

/**
 * The times of all bars that there can be in the shown trading days, also of minutes in which nobody has traded and of
 * those to come.
 */
export function axisTimes(hours: TradingHours, mode: LightChartResolution, now: Moment): number[] {
  const days = hours.latestDaysAt(now, SHOWN_DAYS[mode]);
  // A session may begin where another one ends.
  return mode === '1D' ? days.map(dayTime) : [...new Set(days.flatMap((day) => minutesOf(hours, day)))];
}

/** The ends of all shown trading days but the last. */
export const dayCloses = (hours: TradingHours, mode: LightChartResolution, now: Moment): number[] =>
  hours
    .latestDaysAt(now, SHOWN_DAYS[mode])
    .slice(0, -1)
    .flatMap((day) => hours.sessionsOf(day).at(-1)?.end ?? []);

/** The axis with room for whatever else has a time; days before the first bar of a young contract are left out. */
export function joinTimes(
  axis: readonly number[],
  others: Iterable<number>,
  first = Number.NEGATIVE_INFINITY,
): readonly number[] {
  const known = new Set(axis);
  const added = [...others].filter((time) => !known.has(time));
  const isCut = axis.length > 0 && axis[0]! < first;
  if (added.length === 0 && !isCut) return axis;
  return [...new Set([...axis, ...added])].filter((time) => time >= first).sort((one, other) => one - other);
}
