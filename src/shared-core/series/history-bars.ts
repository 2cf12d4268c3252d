import { toFiniteNumberOrNull } from '../format/numbers';
import { isDisplayablePrice } from '../format/prices';
import { recordsIn, toFigureOrNull, toTextOrNull } from '../records';
import { isValidOhlc, RENDERABLE_OHLC_ABSOLUTE_LIMIT } from './price-checks';
import type { CandlePoint } from './series-points';
import { normalizeTradeDate, type TradeTimeKind, tradeTimeMs } from './trade-time';

/** A daily bar in the field names of the service's bar records. */
export interface DailyOhlcRecord {
  ts_code?: string;
  trade_date?: string | null;
  open?: number | null;
  high?: number | null;
  low?: number | null;
  close?: number | null;
  pre_close?: number | null;
  vol?: number | null;
  oi?: number | null;
}

/** A bar as a record or as [trade date, close, change, open interest, open, high, low, volume]. */
export type HistoryRow = DailyOhlcRecord | readonly unknown[];

export interface HistoryBar {
  time: string;
  open: number;
  high: number;
  low: number;
  close: number;
  volume: number | null;
  openInterest: number | null;
}

const isArrayRow = (row: HistoryRow): row is readonly unknown[] => Array.isArray(row);

function readRow(row: HistoryRow) {
  if (!isArrayRow(row)) return { ...row, change: undefined };
  const [trade_date, close, change, oi, open, high, low, vol] = row;
  return { trade_date, close, change, oi, open, high, low, vol, pre_close: undefined };
}

/** The normalised trade time of a row whose prices can be drawn, with what else the row says. */
export function readValidRow(row: HistoryRow, kind: TradeTimeKind) {
  const fields = readRow(row);
  const { trade_date, open, high, low, close } = fields;
  const time = normalizeTradeDate(toTextOrNull(trade_date) ?? '', kind);
  const isDrawable = isValidOhlc(open, high, low, close, { maxPrice: RENDERABLE_OHLC_ABSOLUTE_LIMIT });
  return time !== null && isDrawable ? { ...fields, time } : null;
}

/** Less than none, as where a service takes the difference of two totals, is no number of lots. */
function toLotsOrNull(value: unknown): number | null {
  const lots = toFigureOrNull(value);
  return lots !== null && lots >= 0 ? lots : null;
}

export function toHistoryBar(row: HistoryRow, kind: TradeTimeKind): HistoryBar | null {
  const fields = readValidRow(row, kind);
  if (!fields) return null;
  return {
    time: fields.time,
    open: Number(fields.open),
    high: Number(fields.high),
    low: Number(fields.low),
    close: Number(fields.close),
    volume: toLotsOrNull(fields.vol),
    openInterest: toLotsOrNull(fields.oi),
  };
}

const byTime = (a: { time: string }, b: { time: string }) => (a.time < b.time ? -1 : a.time > b.time ? 1 : 0);

/** One bar for each time, ascending; of two the later row counts. */
export function parseHistoryBars(rows: readonly HistoryRow[], kind: TradeTimeKind): HistoryBar[] {
  const bars = rows.map((row) => toHistoryBar(row, kind)).filter((bar) => bar !== null);
  return [...new Map(bars.map((bar) => [bar.time, bar])).values()].sort(byTime);
}

/** Adds the running day to a history. A doubtful snapshot leaves the history as it is. */
export function mergeCurrentTradingDayBar(
  history: readonly HistoryBar[],
  lastBar: DailyOhlcRecord | null | undefined,
  tradingDay: string,
  { overrideTradeDate = false }: { overrideTradeDate?: boolean } = {},
): HistoryBar[] {
  const unchanged = history as HistoryBar[];
  const day = normalizeTradeDate(tradingDay, 'day');
  if (!lastBar || !day) return unchanged;
  const isOfThatDay = normalizeTradeDate(toTextOrNull(lastBar.trade_date) ?? '', 'day') === day;
  if (!isOfThatDay && !overrideTradeDate) return unchanged;
  const bar = toHistoryBar({ ...lastBar, trade_date: day }, 'day');
  return bar ? [...history.filter(({ time }) => time !== day), bar].sort(byTime) : unchanged;
}

/** Leaves out the flat bars with which a history without trades is padded. */
export function filterFlatKlinePlaceholders<T extends HistoryRow>(rows: readonly T[]): T[] {
  return rows.filter((row) => {
    const { open, high, low, close, vol } = readRow(row);
    return !(toFigureOrNull(vol) === 0 && open === high && high === low && low === close);
  });
}

const normalizeKlineTradeDate = (date: unknown) => normalizeTradeDate(String(date ?? ''), 'day');

export function mapTushareOhlcToKlineCandles(history: unknown): CandlePoint[] {
  const records = Array.isArray(history) ? recordsIn<DailyOhlcRecord>(history) : [];
  return records
    .flatMap(({ trade_date, open, high, low, close, vol }) => {
      const time = normalizeKlineTradeDate(trade_date);
      const isComplete = [open, high, low, close].map(toFiniteNumberOrNull).every(isDisplayablePrice);
      if (time === null || !isComplete) return [];
      const volume = toFiniteNumberOrNull(vol);
      return [
        { time, open: Number(open), high: Number(high), low: Number(low), close: Number(close), volume },
      ];
    })
    .sort(byTime);
}

/** The values of a volatility history that have a time; what is no such pair takes no other with it. */
export const readVolatilities = (pairs: unknown): { at: number; value: number }[] =>
  (Array.isArray(pairs) ? pairs : []).flatMap((pair) => {
    if (!Array.isArray(pair)) return [];
    const at = tradeTimeMs(normalizeTradeDate(toTextOrNull(pair[0]) ?? '', 'minute') ?? '');
    const value = toFigureOrNull(pair[1]);
    return value === null || Number.isNaN(at) ? [] : [{ at, value }];
  });

export function mapAtmvHistoryToPoints(history: unknown): [date: string, value: number][] {
  const pairs: unknown[] = Array.isArray(history) ? history : [];
  return pairs.flatMap((pair) => {
    if (!Array.isArray(pair)) return [];
    const date = normalizeKlineTradeDate(pair[0]);
    const value = toFiniteNumberOrNull(pair[1]);
    return date !== null && value !== null ? [[date, value] as [string, number]] : [];
  });
}
