import type { Period } from '@/charts/candlestick/bar';
import {
  CHART_FREQ_PERIOD,
  CHART_WINDOW_FREQS,
  type ChartFreq,
  type ChartWindow,
} from '@/shared-core/calendar/chart-timeframes';
import {
  addDays,
  MINUTE_MS,
  type Moment,
  SECOND_MS,
  shanghaiTime,
  timeOfDay,
  wallClock,
} from '@/shared-core/clock';

export const CHART_WINDOW_DEFAULT_FREQ: Readonly<Record<ChartWindow, ChartFreq>> = {
  '1D': '1m',
  '1W': '1m',
  '1M': '1h',
  '3M': '1D',
  YTD: '1D',
  '1Y': '1D',
};

export const getChartWindowDefaultFreq = (window: ChartWindow): ChartFreq =>
  CHART_WINDOW_DEFAULT_FREQ[window];

export const getCompatibleChartFreq = (window: ChartWindow, freq: ChartFreq): ChartFreq =>
  CHART_WINDOW_FREQS[window].includes(freq) ? freq : getChartWindowDefaultFreq(window);

export const getChartPeriod = (freq: ChartFreq): Period => CHART_FREQ_PERIOD[freq];

/** As the history services take it. */
export const getChartResolution = (freq: ChartFreq): string =>
  freq === '1D' ? freq : String(CHART_FREQ_PERIOD[freq].span);

/** The same day and time some months before, or the last day of a shorter month. */
function monthsBefore(moment: Moment, months: number): number {
  const { year, month, day } = wallClock(moment);
  const lastOfMonth = addDays(shanghaiTime(year, month - months + 1, 1), -1);
  return shanghaiTime(year, month - months, Math.min(day, wallClock(lastOfMonth).day)) + timeOfDay(moment);
}

export const CHART_WINDOW_LOOKBACK: Readonly<Record<ChartWindow, (now: Moment) => number>> = {
  '1D': (now) => addDays(now, -1),
  '1W': (now) => addDays(now, -7),
  '1M': (now) => monthsBefore(now, 1),
  '3M': (now) => monthsBefore(now, 3),
  YTD: (now) => shanghaiTime(wallClock(now).year, 1, 1),
  '1Y': (now) => monthsBefore(now, 12),
};

/** Unix seconds. */
export interface ChartRange {
  from: number;
  to: number;
}

export function getChartQueryRange(
  window: ChartWindow,
  now: Moment = Math.floor(Date.now() / MINUTE_MS) * MINUTE_MS,
): ChartRange {
  const toSeconds = (ms: number) => Math.floor(ms / SECOND_MS);
  return { from: toSeconds(CHART_WINDOW_LOOKBACK[window](now)), to: toSeconds(now.valueOf()) };
}
