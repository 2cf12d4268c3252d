import { alignIntradayTimestamp } from '@/shared-core/calendar/bar-times';
import type { ChartFreq } from '@/shared-core/calendar/chart-timeframes';
import type { TradingHours } from '@/shared-core/calendar/trading-hours';
import { HOUR_MS, startOfDay } from '@/shared-core/clock';
import type { HistoryBar } from '@/shared-core/series/history-bars';
import { parseTradingViewTimestampMs } from '@/shared-core/series/trade-time';
import type { KlineBar } from './kline-series';

function toChartBar(bar: HistoryBar, timestamp: number, hideVolume: boolean): KlineBar {
  const { open, high, low, close, volume, openInterest } = bar;
  const chartBar: KlineBar = { timestamp, open, high, low, close };
  if (!hideVolume && volume !== null) chartBar.volume = volume;
  if (openInterest !== null) chartBar.openInterest = openInterest;
  return chartBar;
}

/** Two parts of one period. */
function joined(earlier: KlineBar, later: KlineBar): KlineBar {
  const bar: KlineBar = {
    ...later,
    open: earlier.open,
    high: Math.max(earlier.high, later.high),
    low: Math.min(earlier.low, later.low),
  };
  if (earlier.volume !== undefined) bar.volume = earlier.volume + (later.volume ?? 0);
  return bar;
}

/** Options end weeks before their future does, and with them its volatility. A running day may just have none yet. */
function endOfVolatility(times: readonly number[], atmvByTime: ReadonlyMap<number, number>): number {
  const last = times.findLast((time) => atmvByTime.has(time)) ?? 0;
  // The hours after midnight belong to the evening: a running Monday has some on Saturday.
  const dayOf = (time: number) => startOfDay(time - 3 * HOUR_MS);
  const laterDays = new Set(times.filter((time) => time > last).map(dayOf));
  laterDays.delete(dayOf(last));
  return laterDays.size > 1 ? last : Number.POSITIVE_INFINITY;
}

/** A bar without a volatility of its own carries the last one before it, as long as there are any. */
export function addVolatilities(bars: readonly KlineBar[], atmvByTime: ReadonlyMap<number, number>): void {
  const times = bars.map(({ timestamp }) => timestamp);
  const end = endOfVolatility(times, atmvByTime);
  let atmv: number | undefined;
  for (const bar of bars) {
    atmv = bar.timestamp > end ? undefined : (atmvByTime.get(bar.timestamp) ?? atmv);
    if (atmv !== undefined) bar.atmv = atmv;
  }
}

export function toChartBars(
  history: readonly HistoryBar[],
  hideVolume: boolean,
  freq: ChartFreq = '1D',
  hours: TradingHours | null = null,
): KlineBar[] {
  const bars = new Map<number, KlineBar>();
  for (const item of history) {
    const timestamp = alignIntradayTimestamp(parseTradingViewTimestampMs(item.time), freq, hours);
    const bar = toChartBar(item, timestamp, hideVolume);
    const earlier = freq === '1D' ? undefined : bars.get(timestamp);
    bars.set(timestamp, earlier ? joined(earlier, bar) : bar);
  }
  return [...bars.values()];
}
