import { addDays, dayCode, type Moment, startOfDay, weekdayOf } from '../clock';
import type { HolidaySet, SessionConfig } from './session-types';

export const MAX_SEARCH_ATTEMPTS = 30;
export const MAX_TRADING_DAY_ATTEMPTS = 1000;

export function isTradingDay(date: Moment, config: SessionConfig, holidays: HolidaySet): boolean {
  const weekday = weekdayOf(date) + 1;
  return config.some((entry) => entry.days.includes(weekday)) && !holidays.has(dayCode(date));
}

/** The date itself when it is a trading day, else the nearest one before (or after) it. */
export function findNearestTradingDay(
  start: Moment,
  config: SessionConfig,
  holidays: HolidaySet,
  searchBackward = true,
): number {
  const step = searchBackward ? -1 : 1;
  for (let attempt = 0; attempt < MAX_SEARCH_ATTEMPTS; attempt++) {
    const date = addDays(start, attempt * step);
    if (isTradingDay(date, config, holidays)) return date;
  }
  const direction = searchBackward ? '过去' : '未来';
  throw new Error(`无法找到最近交易日（向${direction}，最大尝试 ${MAX_SEARCH_ATTEMPTS} 次）`);
}

/** `count` trading days, ascending, that end (or begin) at the given date. */
export function collectTradingDays(
  date: Moment,
  count: number,
  config: SessionConfig,
  holidays: HolidaySet,
  direction: 'past' | 'future' = 'past',
): number[] {
  if (!(count > 0)) return [];
  const step = direction === 'past' ? -1 : 1;
  const days: number[] = [];
  for (let attempt = 0; attempt < MAX_TRADING_DAY_ATTEMPTS && days.length < count; attempt++) {
    const candidate = addDays(date, attempt * step);
    if (isTradingDay(candidate, config, holidays)) days.push(candidate);
  }
  if (days.length < count) throw new Error('无法找到足够的交易日');
  return direction === 'past' ? days.reverse() : days;
}

export function resolveCurrentOrPastTradingDay(
  moment: Moment,
  isMomentTradingDay: boolean,
  config: SessionConfig,
  holidays: HolidaySet,
): number {
  return isMomentTradingDay ? moment.valueOf() : findNearestTradingDay(addDays(moment, -1), config, holidays);
}

/** Whether a closed day lies strictly between the two dates. */
export function hasHolidayBetweenTradingDays(
  tradingDay: Moment,
  nextTradingDay: Moment,
  holidays: HolidaySet,
): boolean {
  const end = startOfDay(nextTradingDay);
  for (let date = addDays(startOfDay(tradingDay), 1); date < end; date = addDays(date, 1)) {
    if (holidays.has(dayCode(date))) return true;
  }
  return false;
}
