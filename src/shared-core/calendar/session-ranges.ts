import { addDays, formatTime, type Moment, parseTime, TIME_FORMATS, weekdayOf } from '../clock';
import { sortDisplayRangesByStart } from './session-config';
import { formatTimeToHHmm, isNightOpenHour, isNightSession, parseHour } from './session-time';
import type { DisplayRange, SessionConfig, SessionRange } from './session-types';

export type SessionType = 'all' | 'night' | 'day';

export function hasNightSession(config: SessionConfig): boolean {
  return config.some((entry) => entry.sessions.some((range) => isNightSession(parseHour(range.start))));
}

export function buildDisplayRange(startDate: Moment, endDate: Moment, range: SessionRange): DisplayRange {
  const text = (date: Moment, time: string) =>
    `${formatTime(date, TIME_FORMATS.DAY)} ${formatTimeToHHmm(time)}`;
  return { start: text(startDate, range.start), end: text(endDate, range.end) };
}

/** The calendar dates on which a segment starts and ends when `date` is the day it is listed for. */
export function calculateSessionDates(
  date: Moment,
  range: SessionRange,
  isNight: boolean,
  startHour = parseHour(range.start),
): { startDate: number; endDate: number } {
  const day = date.valueOf();
  if (!isNight) return { startDate: day, endDate: day };
  if (!isNightOpenHour(startHour)) return { startDate: addDays(day, -1), endDate: day };
  const crossesMidnight = parseHour(range.end) < startHour;
  return { startDate: day, endDate: crossesMidnight ? addDays(day, 1) : day };
}

/** The dated segments of a calendar date. Holidays are the caller's concern. */
export function generateSessionRanges(
  date: Moment,
  config: SessionConfig,
  type: SessionType = 'all',
  shouldSort = true,
): DisplayRange[] {
  const weekday = weekdayOf(date) + 1;
  const ranges: DisplayRange[] = [];
  for (const entry of config) {
    if (!entry.days.includes(weekday)) continue;
    for (const session of entry.sessions) {
      const startHour = parseHour(session.start);
      const isNight = isNightSession(startHour);
      if (type !== 'all' && (type === 'night') !== isNight) continue;
      const { startDate, endDate } = calculateSessionDates(date, session, isNight, startHour);
      ranges.push(buildDisplayRange(startDate, endDate, session));
    }
  }
  return shouldSort ? sortDisplayRangesByStart(ranges) : ranges;
}

export function getSessionRangesByType(
  date: Moment,
  config: SessionConfig,
  shouldSort = true,
): { nightRanges: DisplayRange[]; dayRanges: DisplayRange[] } {
  return {
    nightRanges: generateSessionRanges(date, config, 'night', shouldSort),
    dayRanges: generateSessionRanges(date, config, 'day', shouldSort),
  };
}

/** Reads the text of a `DisplayRange` back; not a number when it isn't one. */
export function rangeTime(text: string): number {
  return parseTime(text) ?? Number.NaN;
}

export function findRangeBoundary(ranges: readonly DisplayRange[]): {
  earliestStart: number;
  latestEnd: number;
} {
  if (ranges.length === 0) throw new Error('空区间无法计算边界');
  return {
    earliestStart: Math.min(...ranges.map((range) => rangeTime(range.start))),
    latestEnd: Math.max(...ranges.map((range) => rangeTime(range.end))),
  };
}

export function isTimeInDisplayRanges(time: Moment, ranges: readonly DisplayRange[]): boolean {
  const ms = time.valueOf();
  return ranges.some((range) => rangeTime(range.start) <= ms && ms <= rangeTime(range.end));
}
