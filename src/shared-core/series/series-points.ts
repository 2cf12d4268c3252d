import { toFiniteNumberOrNull } from '../format/numbers';

/** A row of a price series as the service sends it; the last column is a volatility. */
export type SeriesRow = readonly unknown[];

export type Cell = number | string | null;

/** Time, price, change, open interest and the row's further columns, without the volatility. */
export type PricePoint = [
  time: string,
  price: number | null,
  change: string,
  openInterest: number | null,
  ...extra: Cell[],
];

export type VolatilityPoint = [time: string, value: number | null];

export interface CandlePoint {
  time: string;
  open: number;
  high: number;
  low: number;
  close: number;
  volume: number | null;
}

export const EMPTY_PRICE_POINT_CHANGE = '0%';
export const OPTION_OHLC_START = 7;
export const UNDERLYING_OHLC_START = 4;

const toText = (value: unknown) => (value === null || value === undefined ? '' : String(value));

const toPriceExtra = (value: unknown): Cell =>
  typeof value === 'string' || (typeof value === 'number' && Number.isFinite(value)) ? value : null;

/** `ohlcStart` is the column of the open. */
export function toCandlePoint(row: SeriesRow, ohlcStart: number): CandlePoint | null {
  const time = toText(row[0]);
  const close = toFiniteNumberOrNull(row[1]);
  const [open, high, low, volume] = [0, 1, 2, 3].map((i) => toFiniteNumberOrNull(row[ohlcStart + i]));
  if (time === '' || close === null || open == null || high == null || low == null) return null;
  // A minute without a trade is sent as zeros.
  if (open === 0 && high === 0 && low === 0) return null;
  return { time, open, high, low, close, volume: volume ?? null };
}

export function mapRowsToCandles(rows: readonly SeriesRow[], ohlcStart: number): CandlePoint[] {
  return rows.map((row) => toCandlePoint(row, ohlcStart)).filter((candle) => candle !== null);
}

export function toPricePoint(row: SeriesRow): PricePoint {
  const extra = [row[4], row[5], row[6], ...(row.length > 8 ? row.slice(7, -1) : [])].map(toPriceExtra);
  return [
    toText(row[0]),
    toFiniteNumberOrNull(row[1]),
    toText(row[2]),
    toFiniteNumberOrNull(row[3]),
    ...extra,
  ];
}

export function toVolatilityPoint(row: SeriesRow): VolatilityPoint {
  return [toText(row[0]), toFiniteNumberOrNull(row.at(-1))];
}

export interface UnderlyingPanelData {
  priceData: PricePoint[];
  atmvData: [time: string, value: number][];
}

export function mapUnderlyingSeriesApiRowsToPanelData(rows: unknown): UnderlyingPanelData {
  const list: SeriesRow[] = Array.isArray(rows) ? rows : [];
  return {
    priceData: list.map(toPricePoint),
    atmvData: list
      .map(toVolatilityPoint)
      .flatMap(([time, value]) => (time !== '' && value !== null ? [[time, value] as [string, number]] : [])),
  };
}
