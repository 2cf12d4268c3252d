import type { Bar } from '../calendar/realtime-bars';
import { calculateChangePercentageWithPercent, roundNumber } from '../format/numbers';
import { type HistoryRow, parseHistoryBars, readValidRow } from './history-bars';
import { tradeTimeMs } from './trade-time';

export interface ChartBar extends Bar {
  oi?: number;
  changePercentage?: unknown;
}

/** One record for each time, ascending; the later one counts. */
export function dedupeByTime<T extends { time: number }>(bars: readonly T[]): T[] {
  return [...new Map(bars.map((bar) => [bar.time, bar])).values()].sort((a, b) => a.time - b.time);
}

/** Leaves out bars whose time can't be read. */
const toChartBars = (bars: readonly ChartBar[]) =>
  dedupeByTime(bars.filter(({ time }) => Number.isFinite(time)));

export function formatBars(rows: readonly HistoryRow[], resolution: string): ChartBar[] {
  const kind = Number.isFinite(Number(resolution)) ? 'minute' : 'day';
  const changes = new Map<string, unknown>();
  for (const row of rows) {
    const fields = readValidRow(row, kind);
    if (!fields) continue;
    const { time, pre_close, close, change } = fields;
    changes.set(time, pre_close ? calculateChangePercentageWithPercent(pre_close, close) : change);
  }
  return toChartBars(
    parseHistoryBars(rows, kind).map(({ time, open, high, low, close, volume, openInterest }) => ({
      time: tradeTimeMs(time),
      open,
      high,
      low,
      close,
      volume: volume ?? 0,
      oi: openInterest ?? 0,
      changePercentage: changes.get(time),
    })),
  );
}

export function formatVolatilityBars(
  pairs: readonly (readonly [time: string, value: unknown])[],
): ChartBar[] {
  return toChartBars(
    pairs.map(([time, value]) => {
      const level = roundNumber(value, 2);
      return { time: tradeTimeMs(time), open: level, high: level, low: level, close: level };
    }),
  );
}
