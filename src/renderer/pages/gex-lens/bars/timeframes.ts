import {
  CHART_FREQ_LABELS,
  CHART_WINDOW_FREQS,
  CHART_WINDOW_LABELS,
  CHART_WINDOWS,
  type ChartFreq,
  type ChartWindow,
} from '@/shared-core/calendar/chart-timeframes';
import { resolveSymbolTradingRanges, type SessionSymbolInfo } from '@/shared-core/calendar/symbol-window';
import { type Moment, SECOND_MS, shanghaiTime, wallClock } from '@/shared-core/clock';

export interface Timeframe {
  window: ChartWindow;
  freq: ChartFreq;
}

const DEFAULT_FREQS: Readonly<Record<ChartWindow, ChartFreq>> = {
  '1D': '1m',
  '1W': '5m',
  '1M': '30m',
  '3M': '1h',
  YTD: '1D',
  '1Y': '1D',
};
export const windowDefaultFreq = (window: ChartWindow): ChartFreq => DEFAULT_FREQS[window];

const isFreqAllowed = (freq: ChartFreq, window: ChartWindow): boolean =>
  CHART_WINDOW_FREQS[window].includes(freq);

/** The shortest first. */
const windowsForFreq = (freq: ChartFreq): ChartWindow[] =>
  CHART_WINDOWS.filter((window) => isFreqAllowed(freq, window));

/** The longest window up to the present one that shows the frequency, or else the shortest that does. */
export function resolveWindowForFreq(freq: ChartFreq, window: ChartWindow): ChartWindow {
  const allowed = windowsForFreq(freq);
  const rank = CHART_WINDOWS.indexOf(window);
  return allowed.findLast((one) => CHART_WINDOWS.indexOf(one) <= rank) ?? allowed[0] ?? window;
}

/** A pair that goes together, of which one part stays as it is. */
export function resolveTimeframe({ freq, window }: Timeframe, kept: 'keep-freq' | 'keep-window'): Timeframe {
  if (kept === 'keep-freq') return { freq, window: resolveWindowForFreq(freq, window) };
  return { freq: isFreqAllowed(freq, window) ? freq : windowDefaultFreq(window), window };
}

/** Why the window can't show a frequency. */
export function timeframeLimitTitle(freq: ChartFreq, window: ChartWindow): string | undefined {
  if (isFreqAllowed(freq, window)) return undefined;
  if (freq === '1D') return '日线至少看1周';
  const longest = windowsForFreq(freq).at(-1);
  return longest && `${CHART_FREQ_LABELS[freq]}最长可看${CHART_WINDOW_LABELS[longest]}`;
}

const TRADING_DAYS: Readonly<Record<Exclude<ChartWindow, 'YTD'>, number>> = {
  '1D': 1,
  '1W': 5,
  '1M': 22,
  '3M': 66,
  '1Y': 250,
};

/** When a window begins, in Unix seconds: with the first session of its trading days. */
export function windowStart(window: ChartWindow, symbol: SessionSymbolInfo | undefined, now: Moment): number {
  if (window === 'YTD') return shanghaiTime(wallClock(now).year, 1, 1) / SECOND_MS;
  return resolveSymbolTradingRanges(symbol, TRADING_DAYS[window]).from;
}
