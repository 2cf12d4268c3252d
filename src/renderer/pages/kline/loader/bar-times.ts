import { alignTimeToPeriodEndByClock } from '@/shared-core/calendar/bar-time';
import type { ChartFreq } from '@/shared-core/calendar/chart-timeframes';
import { DAY_MS, MINUTE_MS, type Moment, parseDay, startOfDay, utcMidnight } from '@/shared-core/clock';
import { CHART_FREQ_PERIOD } from '../settings/chart-periods';
import type { KlineBar } from './kline-series';
import type { TradingHours } from './trading-hours';

export const periodMs = (freq: ChartFreq): number =>
  freq === '1D' ? DAY_MS : CHART_FREQ_PERIOD[freq].span * MINUTE_MS;

/**
 * The end of the period that holds a moment. Periods are counted from the start of each session and end with it,
 * as the service counts them; by the clock where the hours are not known.
 */
export function alignIntradayTimestamp(
  timestamp: number,
  freq: ChartFreq,
  hours: TradingHours | null = null,
): number {
  if (freq === '1D') return timestamp;
  const period = periodMs(freq);
  const session = hours?.sessionAt(timestamp);
  if (!session) return alignTimeToPeriodEndByClock(timestamp, period / MINUTE_MS);
  // What trades at the very opening belongs to the first period.
  const periods = Math.max(1, Math.ceil((timestamp - session.start) / period));
  return Math.min(session.start + periods * period, session.end);
}

/** The bar to which a moment belongs. A daily bar never moves back. */
export function barTimestamp(
  freq: ChartFreq,
  tradingDay: string,
  now: Moment,
  lastBar?: Pick<KlineBar, 'timestamp'> | null,
  hours: TradingHours | null = null,
): number {
  if (freq !== '1D') return alignIntradayTimestamp(now.valueOf(), freq, hours);
  const date = parseDay(tradingDay);
  const day = date === null ? null : utcMidnight(date);
  if (day === null) return lastBar?.timestamp ?? utcMidnight(startOfDay(now));
  return lastBar && lastBar.timestamp >= day ? lastBar.timestamp : day;
}
