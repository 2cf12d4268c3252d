import type { Moment } from '@/shared-core/clock';
import type { ChartBar } from '../../../shared/candles/loader/bars-feed';
import { tradingDateOf, tradingMinOf, tsTradingMin } from '../records/trading-minute';

/** How many of a day's bars had ended at a minute. The first is always there, or there would be no chart. */
export function countBarsUntil(bars: readonly ChartBar[], minute: number): number {
  let [low, high] = [0, bars.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    if (tradingMinOf(bars[middle]!.time) <= minute) low = middle + 1;
    else high = middle;
  }
  // The newest moment is within a minute, whose bar stands still since then.
  const isRunning = low === bars.length - 1 && tradingMinOf(bars[low]!.time) - minute < 1;
  return Math.max(1, isRunning ? bars.length : low);
}

/** The bar of an event: it ends in that minute, or is the next one, since quiet contracts skip minutes. */
export function displayBarForEventTs(bars: readonly ChartBar[], ts: string): ChartBar | undefined {
  const minute = tsTradingMin(ts);
  return bars.find(({ time }) => tradingMinOf(time) >= minute);
}

/** The place of the one-minute bar that holds a moment of its day; -1 where nothing was traded in that minute. */
export function minuteBarIndexAt(bars: readonly ChartBar[], moment: Moment): number {
  const end = Math.floor(tradingMinOf(moment)) + 1;
  return bars.findIndex(({ time }) => tradingMinOf(time) === end);
}

/** The times of the first bars of all trading days but the first. */
export const buildDayBoundaryMs = (bars: readonly ChartBar[]): number[] =>
  bars
    .map(({ time }) => time)
    .filter((time, index) => index > 0 && tradingDateOf(time) !== tradingDateOf(bars[index - 1]!.time));
