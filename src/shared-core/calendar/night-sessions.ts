import { addDays, hourOf, type Moment, startOfDay } from '../clock';
import { generateSessionRanges } from './session-ranges';
import { isNightOpenHour, parseHour } from './session-time';
import type { DisplayRange, HolidaySet, SessionConfig } from './session-types';
import {
  findNearestTradingDay,
  hasHolidayBetweenTradingDays,
  isTradingDay,
  MAX_TRADING_DAY_ATTEMPTS,
  resolveCurrentOrPastTradingDay,
} from './trading-days';

function nextTradingDayAfter(tradingDay: Moment, config: SessionConfig, holidays: HolidaySet): number {
  return findNearestTradingDay(addDays(tradingDay, 1), config, holidays, false);
}

/** The exchanges leave out the night session before a holiday, but not the one before a plain weekend. */
export function isNightSessionSuppressedForTradingDay(
  tradingDay: Moment,
  config: SessionConfig,
  holidays: HolidaySet,
  nextTradingDay: Moment = nextTradingDayAfter(tradingDay, config, holidays),
): boolean {
  return hasHolidayBetweenTradingDays(tradingDay, nextTradingDay, holidays);
}

/** The evening session of `candidate`, provided that it is the one that opens `target`. */
export function findNightRangeLinkedToTradingDay(
  candidate: Moment,
  target: Moment,
  config: SessionConfig,
  holidays: HolidaySet,
): DisplayRange | null {
  const next = nextTradingDayAfter(candidate, config, holidays);
  if (startOfDay(next) !== startOfDay(target)) return null;
  if (isNightSessionSuppressedForTradingDay(candidate, config, holidays, next)) return null;
  const evening = generateSessionRanges(candidate, config, 'night').find((range) =>
    isNightOpenHour(parseHour(range.start.slice(11))),
  );
  return evening ?? null;
}

/** The night session that belongs to a trading day: Friday's evening for an ordinary Monday. */
export function findNightSessionRange(
  tradingDay: Moment,
  config: SessionConfig,
  holidays: HolidaySet,
): DisplayRange | null {
  for (let back = 1; back <= MAX_TRADING_DAY_ATTEMPTS; back++) {
    const candidate = addDays(tradingDay, -back);
    if (isTradingDay(candidate, config, holidays)) {
      return findNightRangeLinkedToTradingDay(candidate, tradingDay, config, holidays);
    }
  }
  return null;
}

export function resolveTradingDayWithNightSession(
  moment: Moment,
  hour: number,
  isMomentTradingDay: boolean,
  config: SessionConfig,
  holidays: HolidaySet,
): number {
  if (!isNightOpenHour(hour)) {
    return resolveCurrentOrPastTradingDay(moment, isMomentTradingDay, config, holidays);
  }
  return isMomentTradingDay ? nextTradingDayAfter(moment, config, holidays) : moment.valueOf();
}

export function resolveTradingDayWithoutNightSession(
  moment: Moment,
  _hour: number,
  isMomentTradingDay: boolean,
  config: SessionConfig,
  holidays: HolidaySet,
): number {
  return resolveCurrentOrPastTradingDay(moment, isMomentTradingDay, config, holidays);
}

/**
 * The trading day that a moment counts to, with the moment's clock time. From 21:00 on it is the next one;
 * the hours after midnight stay on their own date (on a Saturday: on the Friday).
 */
export function resolveCurrentTradingDay(
  config: SessionConfig,
  holidays: HolidaySet,
  withNightSession: boolean,
  moment: Moment,
): number {
  const resolve = withNightSession ? resolveTradingDayWithNightSession : resolveTradingDayWithoutNightSession;
  return resolve(moment, hourOf(moment), isTradingDay(moment, config, holidays), config, holidays);
}
