import type { Bar } from '@/charts/candlestick/bar';
import { formatTime, parseDay } from '@/shared-core/clock';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import type { CandlePoint } from '@/shared-core/series/series-points';
import { parseTradingViewTimestampMs } from '@/shared-core/series/trade-time';

/** A trading day of a contract, with the volatility at the money of its options in percent. */
export type DailyBar = Bar & { atmv?: number };

export type AtmvPair = readonly [date: string, value: number];

const NUMBER_PLACEHOLDER = '--';

/** A trading day stands at its midnight on the exchange's clock, by which the chart writes its dates. */
function toTimestamp(time: string): number | null {
  if (!/[:T]/.test(time)) return parseDay(time);
  try {
    return parseTradingViewTimestampMs(time);
  } catch {
    return null;
  }
}

export const formatDate = (timestamp: number | undefined): string =>
  timestamp === undefined ? NUMBER_PLACEHOLDER : formatTime(timestamp, 'YYYY-MM-DD');

export function buildDailyBars(
  candles: readonly CandlePoint[],
  atmvData: readonly AtmvPair[],
  hideVolume: boolean,
): DailyBar[] {
  const atmvByDate = new Map(atmvData);
  return candles.flatMap(({ time, open, high, low, close, volume }) => {
    const timestamp = toTimestamp(String(time));
    if (timestamp === null || ![open, high, low, close].every(isFiniteNumber)) return [];
    const atmv = atmvByDate.get(String(time));
    return [
      {
        timestamp,
        open,
        high,
        low,
        close,
        ...(!hideVolume && isFiniteNumber(volume) && { volume }),
        ...(isFiniteNumber(atmv) && { atmv }),
      },
    ];
  });
}

/** What the axis of the volatilities spans, whichever days are in sight. */
export function atmvRangeOf(atmvData: readonly AtmvPair[]): { min: number; max: number } | null {
  const values = atmvData.map(([, value]) => value).filter(isFiniteNumber);
  if (values.length === 0) return null;
  const [lowest, highest] = [Math.min(...values), Math.max(...values)];
  const padding = highest === lowest ? Math.max(0.5, Math.abs(highest) * 0.05) : (highest - lowest) * 0.1;
  return { min: lowest - padding, max: highest + padding };
}

const FIELDS = ['timestamp', 'open', 'high', 'low', 'close', 'volume', 'atmv'] as const;
const isSameBar = (one: DailyBar, other: DailyBar | undefined) =>
  FIELDS.every((field) => one[field] === other?.[field]);

/**
 * What a refresh has changed at the end of the bars on the chart: the running day and those after it. Null when
 * more is different, so that the chart has to begin anew.
 */
export function findNewBars(shown: readonly DailyBar[], next: readonly DailyBar[]): DailyBar[] | null {
  const last = shown.length - 1;
  if (last < 0 || next[last]?.timestamp !== shown[last]?.timestamp) return null;
  return shown.slice(0, last).every((bar, index) => isSameBar(bar, next[index])) ? next.slice(last) : null;
}
