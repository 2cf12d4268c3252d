/*
 * Tells whether a moment lies in the wait before a session opens. The limits come from the session
 * ranges of the moment's own date. Without a night session only the time before the first day
 * session counts; with one, the gaps between night and day decide, either by full hours or by
 * exact instants. The exported check uses the exact form and first requires a trading day.
 */
import { hourOf, instantOf, type Moment, type TimeInput } from '../clock';
import {
  findRangeBoundary,
  generateSessionRanges,
  getSessionRangesByType,
  hasNightSession,
} from './session-ranges';
import type { HolidaySet, SessionConfig } from './session-types';
import { isTradingDay } from './trading-days';

interface SessionBoundaryInfo {
  earliestNightStart: number;
  latestNightEnd: number;
  earliestDayStart: number;
  latestDayEnd: number;
}

interface PreMarketBoundaryContext {
  hasNightSession: boolean;
  boundaryInfo: SessionBoundaryInfo | null;
}

export interface TradingStatusContext {
  now: number;
  holidaysSet: HolidaySet;
  isTradingDayNow: boolean;
}

export function createCurrentTradingStatusContext(
  config: SessionConfig,
  holidays: readonly string[],
  currentTime: TimeInput = Date.now(),
): TradingStatusContext {
  const now = instantOf(currentTime);
  const holidaysSet = new Set(holidays);
  return { now, holidaysSet, isTradingDayNow: isTradingDay(now, config, holidaysSet) };
}

export function getSessionBoundaryInfo(date: Moment, config: SessionConfig): SessionBoundaryInfo | null {
  const { nightRanges, dayRanges } = getSessionRangesByType(date, config, false);
  // Both kinds are needed to form a gap. On null the two gap checks answer false.
  if (nightRanges.length === 0 || dayRanges.length === 0) return null;
  const night = findRangeBoundary(nightRanges);
  const day = findRangeBoundary(dayRanges);
  return {
    earliestNightStart: night.earliestStart,
    latestNightEnd: night.latestEnd,
    earliestDayStart: day.earliestStart,
    latestDayEnd: day.latestEnd,
  };
}

export function getPreMarketBoundaryContext(date: Moment, config: SessionConfig): PreMarketBoundaryContext {
  const withNight = hasNightSession(config);
  // A null boundary has two causes, no night session or no ranges for this date, so the flag
  // travels with it to keep them apart.
  return {
    hasNightSession: withNight,
    boundaryInfo: withNight ? getSessionBoundaryInfo(date, config) : null,
  };
}

/** Before the first day session of the moment's own date. */
export function isPreMarketLightDayTime(time: Moment, config: SessionConfig): boolean {
  const dayRanges = generateSessionRanges(time, config, 'day');
  return dayRanges.length > 0 && time.valueOf() < findRangeBoundary(dayRanges).earliestStart;
}

/**
 * The start hour counts, the end hour does not, and equal hours make an empty gap. From 2 to 9,
 * hours 2 to 8 match; from 23 to 9 the gap wraps over midnight and matches 23 and 0 to 8.
 */
export function isHourInWrappedGap(hour: number, startHour: number, endHour: number): boolean {
  if (startHour === endHour) return false;
  return startHour < endHour ? startHour <= hour && hour < endHour : hour >= startHour || hour < endHour;
}

/** Between the two instants, or outside of them when they come in reversed order. */
export function isInTimeGap(time: Moment, gapStart: Moment, gapEnd: Moment): boolean {
  // Both ends are exclusive, so the very instant of a close or an open is not in the gap.
  const [ms, start, end] = [time.valueOf(), gapStart.valueOf(), gapEnd.valueOf()];
  return start < end ? start < ms && ms < end : ms > start || ms < end;
}

/** The coarse test by full hours: from the end of the night session to the morning's open. */
export function isInPreMarketPeriod(time: Moment, config: SessionConfig): boolean {
  const { hasNightSession: withNight, boundaryInfo } = getPreMarketBoundaryContext(time, config);
  if (!withNight) return isPreMarketLightDayTime(time, config);
  if (!boundaryInfo) return false;
  const { latestNightEnd, earliestDayStart } = boundaryInfo;
  // Only the hours are compared, so it does not matter on which date the night's end falls. An end
  // at 02:30 and an open at 09:00 cover the hours 2 to 8.
  return isHourInWrappedGap(hourOf(time), hourOf(latestNightEnd), hourOf(earliestDayStart));
}

/** Before the morning's open, or between the day's close and the night's open. */
export function isSessionPreMarket(time: Moment, config: SessionConfig): boolean {
  const { hasNightSession: withNight, boundaryInfo } = getPreMarketBoundaryContext(time, config);
  if (!withNight) return isPreMarketLightDayTime(time, config);
  if (!boundaryInfo) return false;
  // If the night's end comes later than the morning's open, the first test runs reversed: with
  // 23:00 and 09:00 of one date, 08:00 and 23:30 match and 10:00 does not.
  return (
    isInTimeGap(time, boundaryInfo.latestNightEnd, boundaryInfo.earliestDayStart) ||
    isInTimeGap(time, boundaryInfo.latestDayEnd, boundaryInfo.earliestNightStart)
  );
}

export function isPreMarketTime(
  config: SessionConfig,
  holidays: readonly string[],
  now?: TimeInput,
): boolean {
  const status = createCurrentTradingStatusContext(config, holidays, now);
  return status.isTradingDayNow && isSessionPreMarket(status.now, config);
}
