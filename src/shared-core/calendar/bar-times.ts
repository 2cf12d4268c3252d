import {
  DAY_MS,
  HOUR_MS,
  hourOf,
  MINUTE_MS,
  type Moment,
  parseDay,
  startOfDay,
  timeOfDay,
  utcMidnight,
} from '../clock';
import { CHART_FREQ_PERIOD, type ChartFreq } from './chart-timeframes';
import type { HolidaySet, SessionConfig } from './session-types';
import { TradingHours } from './trading-hours';

/**
 * Intraday bars carry the end of their period, counted from the start of the session and never later than its
 * end, as the service counts them. Daily bars carry 00:00 UTC of their trading day.
 */

const DAILY = '1D';

export const periodMs = (freq: ChartFreq): number =>
  freq === DAILY ? DAY_MS : CHART_FREQ_PERIOD[freq].span * MINUTE_MS;

export function alignTimeToPeriodEndByClock(time: Moment, minutes: number): number {
  const period = minutes * MINUTE_MS;
  return startOfDay(time) + Math.ceil(timeOfDay(time) / period) * period;
}

/** By the clock where there is no session, or the hours are not known. */
function periodEnd(time: Moment, minutes: number, hours: TradingHours | null): number {
  const session = hours?.sessionAt(time);
  if (!session) return alignTimeToPeriodEndByClock(time, minutes);
  const period = minutes * MINUTE_MS;
  // What trades at the very opening belongs to the first period.
  const periods = Math.max(1, Math.ceil((time.valueOf() - session.start) / period));
  return Math.min(session.start + periods * period, session.end);
}

/** The end of the period that holds a moment; a day stays as it is. */
export const alignIntradayTimestamp = (
  timestamp: number,
  freq: ChartFreq,
  hours: TradingHours | null = null,
): number => (freq === DAILY ? timestamp : periodEnd(timestamp, CHART_FREQ_PERIOD[freq].span, hours));

/** The bar to which a moment belongs. A daily bar never moves back. */
export function barTimestamp(
  freq: ChartFreq,
  tradingDay: string,
  now: Moment,
  lastBar?: { readonly timestamp: number } | null,
  hours: TradingHours | null = null,
): number {
  if (freq !== DAILY) return alignIntradayTimestamp(now.valueOf(), freq, hours);
  const date = parseDay(tradingDay);
  const day = date === null ? null : utcMidnight(date);
  if (day === null) return lastBar?.timestamp ?? utcMidnight(startOfDay(now));
  return lastBar && lastBar.timestamp >= day ? lastBar.timestamp : day;
}

/** The same for any count of minutes, as the services write it ("5", "60"; "1D" for days). */

const minutesOf = (resolution: string) => Number.parseInt(resolution, 10) || 1;

export function alignTimeToPeriodStart(time: Moment, resolution: string): number {
  const day = startOfDay(time);
  if (resolution === DAILY) return day;
  const minutes = minutesOf(resolution);
  const period = minutes * MINUTE_MS;
  const base = minutes >= 60 ? day : day + hourOf(time) * HOUR_MS;
  return base + Math.floor((time.valueOf() - base) / period) * period;
}

interface AlignmentOptions {
  sessionConfig?: SessionConfig | null;
  holidaysSet?: HolidaySet;
  hasNightTrading?: boolean;
}

export function alignTimeToPeriodEnd(
  time: Moment,
  resolution: string,
  { sessionConfig, holidaysSet = new Set(), hasNightTrading = false }: AlignmentOptions = {},
): number {
  if (resolution === DAILY) return startOfDay(time);
  const hours = sessionConfig?.length ? new TradingHours(sessionConfig, holidaysSet, hasNightTrading) : null;
  return periodEnd(time, minutesOf(resolution), hours);
}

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
  return /^[1-9]\d*$/.test(resolution)
    ? alignTimeToPeriodEnd(tickTime, resolution, { sessionConfig, holidaysSet, hasNightTrading })
    : alignTimeToPeriodStart(tickTime, resolution);
}
