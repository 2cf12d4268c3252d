import { addDays, hourOf, type Moment, type TimeInput } from '../clock';
import {
  findNightSessionRange,
  isNightSessionSuppressedForTradingDay,
  resolveCurrentTradingDay,
} from './night-sessions';
import {
  createCurrentTradingStatusContext,
  isInPreMarketPeriod,
  isPreMarketLightDayTime,
} from './pre-market';
import { sortDisplayRangesByStart } from './session-config';
import { generateSessionRanges, hasNightSession } from './session-ranges';
import { isNightOpenHour, isNightSession } from './session-time';
import type { DisplayRange, HolidaySet, SessionConfig } from './session-types';
import { collectTradingDays, resolveCurrentOrPastTradingDay } from './trading-days';

/** A trading day's night session (when it has one), then its day sessions. */
export function getTradingSessionRanges(
  tradingDay: Moment,
  config: SessionConfig,
  holidays: HolidaySet,
  withNightSession: boolean,
): DisplayRange[] {
  const dayRanges = generateSessionRanges(tradingDay, config, 'day');
  const night = withNightSession ? findNightSessionRange(tradingDay, config, holidays) : null;
  return night ? [night, ...dayRanges] : dayRanges;
}

export function getTradingDayDisplayRanges(
  tradingDay: Moment,
  config: SessionConfig,
  holidays: HolidaySet,
): DisplayRange[] {
  return sortDisplayRangesByStart(
    getTradingSessionRanges(tradingDay, config, holidays, hasNightSession(config)),
  );
}

/** The night session that begins on the evening of the given day, if it takes place. */
export function buildNightOnlyRanges(
  tradingDay: Moment,
  config: SessionConfig,
  holidays: HolidaySet,
): DisplayRange[] {
  if (isNightSessionSuppressedForTradingDay(tradingDay, config, holidays)) return [];
  return generateSessionRanges(tradingDay, config, 'night').slice(0, 1);
}

/** The day whose evening session alone stands for the latest trading day, if one does. */
export function resolveNightOnlyTradingDayForLatestRange(
  tradingDay: Moment,
  previousTradingDay: Moment,
  hour: number,
  isNightNow: boolean,
  isPreMarketNow: boolean,
): number | null {
  if (isPreMarketNow) return previousTradingDay.valueOf();
  if (!isNightNow) return null;
  return (isNightOpenHour(hour) ? tradingDay : previousTradingDay).valueOf();
}

export function buildLatestTradingDayRanges(
  tradingDay: Moment,
  config: SessionConfig,
  holidays: HolidaySet,
  withNightSession: boolean,
  hour: number,
  isNightNow: boolean,
  isPreMarketNow: boolean,
): DisplayRange[] {
  // Once the night has opened it is this date's own, also after its close and when the date before was none.
  const previous =
    withNightSession && isNightOpenHour(hour)
      ? tradingDay
      : resolveCurrentTradingDay(config, holidays, withNightSession, addDays(tradingDay, -1));
  const nightOnlyDay = withNightSession
    ? resolveNightOnlyTradingDayForLatestRange(tradingDay, previous, hour, isNightNow, isPreMarketNow)
    : null;
  const nightOnly = nightOnlyDay === null ? [] : buildNightOnlyRanges(nightOnlyDay, config, holidays);
  if (nightOnly.length > 0) return nightOnly;
  return getTradingSessionRanges(isPreMarketNow ? previous : tradingDay, config, holidays, withNightSession);
}

export function buildNonTradingDateRanges(
  tradingDay: Moment,
  config: SessionConfig,
  holidays: HolidaySet,
  withNightSession: boolean,
  isLatest: boolean,
): DisplayRange[] {
  const nightOnly = isLatest && withNightSession ? buildNightOnlyRanges(tradingDay, config, holidays) : [];
  return nightOnly.length > 0
    ? nightOnly
    : getTradingSessionRanges(tradingDay, config, holidays, withNightSession);
}

export function collectRangesByTradingDays(
  tradingDays: readonly number[],
  resolve: (tradingDay: number, isLatest: boolean) => DisplayRange[],
): DisplayRange[][] {
  return tradingDays.map((day, index) =>
    sortDisplayRangesByStart([...resolve(day, index === tradingDays.length - 1)]),
  );
}

/**
 * The sessions of the last `count` trading days as a chart shows them now. While a night session runs, and
 * until the morning's open, the latest day consists of that night session alone.
 */
export function getRecentSessionDisplayRanges(
  config: SessionConfig,
  count: number,
  holidays: readonly string[],
  currentTime?: TimeInput,
): DisplayRange[][] {
  if (!(count > 0)) return [];
  const { now, holidaysSet, isTradingDayNow } = createCurrentTradingStatusContext(
    config,
    holidays,
    currentTime,
  );
  const withNight = hasNightSession(config);
  const baseDay = resolveCurrentOrPastTradingDay(now, isTradingDayNow, config, holidaysSet);
  const tradingDays = collectTradingDays(baseDay, count, config, holidaysSet);
  if (!isTradingDayNow) {
    return collectRangesByTradingDays(tradingDays, (day, isLatest) =>
      buildNonTradingDateRanges(day, config, holidaysSet, withNight, isLatest),
    );
  }
  const hour = hourOf(now);
  const isNightNow = withNight && isNightSession(hour);
  const isPreMarketNow = withNight ? isInPreMarketPeriod(now, config) : isPreMarketLightDayTime(now, config);
  return collectRangesByTradingDays(tradingDays, (day, isLatest) =>
    isLatest
      ? buildLatestTradingDayRanges(day, config, holidaysSet, withNight, hour, isNightNow, isPreMarketNow)
      : getTradingSessionRanges(day, config, holidaysSet, withNight),
  );
}
