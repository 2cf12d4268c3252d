import {
  addDays,
  HOUR_MS,
  hourOf,
  MINUTE_MS,
  type Moment,
  startOfDay,
  timeOfDay,
  utcMidnight,
} from '../clock';
import { resolveCurrentTradingDay } from './night-sessions';
import { getTradingDayDisplayRanges } from './recent-sessions';
import { rangeTime } from './session-ranges';
import { NIGHT_SESSION_HOURS } from './session-time';
import type { HolidaySet, SessionConfig } from './session-types';
import { isTradingDay } from './trading-days';

/**
 * Intraday bars carry the end of their period, counted from the start of the session and never later than its
 * end. Daily bars carry 00:00 UTC of their trading day.
 */

export interface AlignmentOptions {
  sessionConfig?: SessionConfig | null;
  holidaysSet?: HolidaySet;
  hasNightTrading?: boolean;
}

const DAILY = '1D';
const NO_HOLIDAYS: HolidaySet = new Set();

const minutesOf = (resolution: string) => Number.parseInt(resolution, 10) || 1;

export function alignTimeToPeriodStart(time: Moment, resolution: string): number {
  const day = startOfDay(time);
  if (resolution === DAILY) return day;
  const minutes = minutesOf(resolution);
  const period = minutes * MINUTE_MS;
  const base = minutes >= 60 ? day : day + hourOf(time) * HOUR_MS;
  return base + Math.floor((time.valueOf() - base) / period) * period;
}

export function alignTimeToPeriodEndByClock(time: Moment, minutes: number): number {
  const period = minutes * MINUTE_MS;
  return startOfDay(time) + Math.ceil(timeOfDay(time) / period) * period;
}

/**
 * The trading day whose sessions hold a moment. The hours after a Friday's midnight belong to the day that the
 * evening opened.
 */
export function resolveBarTradingDay(
  config: SessionConfig,
  holidays: HolidaySet,
  hasNightTrading: boolean,
  time: Moment,
): number {
  const evening = addDays(startOfDay(time), -1) + NIGHT_SESSION_HOURS.START * HOUR_MS;
  const isNightOfTheDayBefore =
    hasNightTrading &&
    hourOf(time) <= NIGHT_SESSION_HOURS.END &&
    !isTradingDay(time, config, holidays) &&
    isTradingDay(evening, config, holidays);
  return resolveCurrentTradingDay(config, holidays, hasNightTrading, isNightOfTheDayBefore ? evening : time);
}

export function alignTimeToPeriodEnd(
  time: Moment,
  resolution: string,
  { sessionConfig, holidaysSet = NO_HOLIDAYS, hasNightTrading = false }: AlignmentOptions = {},
): number {
  if (resolution === DAILY) return startOfDay(time);
  const minutes = minutesOf(resolution);
  if (minutes <= 1 || !sessionConfig?.length) return alignTimeToPeriodEndByClock(time, minutes);
  return periodEndInSession(time, minutes, findSession(time, sessionConfig, holidaysSet, hasNightTrading));
}

interface Session {
  start: number;
  end: number;
}

/** By the clock where there is no session. */
function periodEndInSession(time: Moment, minutes: number, session: Session | undefined): number {
  if (!session) return alignTimeToPeriodEndByClock(time, minutes);
  const period = minutes * MINUTE_MS;
  const offset = Math.ceil((time.valueOf() - session.start) / period) * period;
  return Math.min(session.start + offset, session.end);
}

/** The session that holds a moment, both ends included; `grace` reaches past its end. */
function findSession(
  time: Moment,
  config: SessionConfig,
  holidays: HolidaySet,
  hasNightTrading: boolean,
  grace = 0,
): Session | undefined {
  const tradingDay = resolveBarTradingDay(config, holidays, hasNightTrading, time);
  return getTradingDayDisplayRanges(tradingDay, config, holidays)
    .map((range) => ({ start: rangeTime(range.start), end: rangeTime(range.end) }))
    .find((range) => range.start <= time.valueOf() && time.valueOf() <= range.end + grace);
}

/** The closing snapshot comes a moment after the close and still belongs to the last bar. */
const CLOSING_GRACE_MS = MINUTE_MS - 1;

export function calculateTickTime(
  resolution: string,
  tickTime: Moment,
  tradingDate: Moment,
  _isAdvancedTradingView: boolean | undefined,
  sessionConfig: SessionConfig,
  holidaysSet: HolidaySet,
  hasNightTrading: boolean,
): number {
  if (resolution === DAILY) return utcMidnight(tradingDate);
  if (!/^[1-9]\d*$/.test(resolution)) return alignTimeToPeriodStart(tickTime, resolution);
  const session = findSession(tickTime, sessionConfig, holidaysSet, hasNightTrading, CLOSING_GRACE_MS);
  return periodEndInSession(tickTime, minutesOf(resolution), session);
}
