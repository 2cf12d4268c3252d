import type { Cell, PricePoint, VolatilityPoint } from '@/shared-core/series/series-points';

/** One time of an intraday chart. */
export interface SeriesPoint {
  readonly time: string;
  readonly price: number | null;
  /** "1.5%" */
  readonly change: string;
  readonly openInterest: number | null;
  /** In percent. */
  readonly iv: number | null;
  readonly open: number | null;
  readonly high: number | null;
  readonly low: number | null;
  /** Lots of the interval, one figure for each bar of the chart's kind. */
  readonly lots: readonly (number | null)[];
}

/** Where a row has its open, and the figures of its bars. */
interface Columns {
  readonly open: number;
  readonly lots: readonly number[];
}

const UNDERLYING_COLUMNS: Columns = { open: 4, lots: [7] };
/** At the bid, between, at the ask. */
const OPTION_COLUMNS: Columns = { open: 7, lots: [4, 6, 5] };

export function toNumber(value: Cell | undefined): number | null {
  if (value === null || value === undefined) return null;
  const number = typeof value === 'string' ? Number(value.replace(/%$/, '')) : value;
  return Number.isFinite(number) ? number : null;
}

function toPoints(
  rows: readonly PricePoint[],
  volatilities: readonly VolatilityPoint[],
  { open, lots }: Columns,
): SeriesPoint[] {
  const ivByTime = new Map(volatilities.filter(([time, value]) => time !== '' && value !== null));
  return fillVolatilityGaps(
    rows.map((row) => ({
      time: row[0],
      price: row[1],
      change: row[2],
      openInterest: row[3],
      iv: ivByTime.get(row[0]) ?? null,
      open: toNumber(row[open]),
      high: toNumber(row[open + 1]),
      low: toNumber(row[open + 2]),
      lots: lots.map((column) => toNumber(row[column])),
    })),
  );
}

/** Between two known volatilities the line is straight; it ends with the last one. */
function fillVolatilityGaps(points: readonly SeriesPoint[]): SeriesPoint[] {
  const filled = [...points];
  let from = -1;
  for (const [to, { iv }] of points.entries()) {
    if (iv === null) continue;
    const first = points[from]?.iv ?? iv;
    for (let at = from + 1; from >= 0 && at < to; at++) {
      const point = points[at] as SeriesPoint;
      filled[at] = { ...point, iv: first + ((iv - first) * (at - from)) / (to - from) };
    }
    from = to;
  }
  return filled;
}

export const formatUnderlyingTimeSeriesData = (
  data: readonly PricePoint[],
  atmvData: readonly VolatilityPoint[],
): SeriesPoint[] => toPoints(data, atmvData, UNDERLYING_COLUMNS);

/** Exactly 100 marks an option without a volatility. It still counts as the end of a gap. */
const isValidTimeSeriesVolPoint = ({ iv }: Pick<SeriesPoint, 'iv'>): boolean => iv !== null && iv !== 100;

export const formatOptionTimeSeriesData = (
  data: readonly PricePoint[],
  ivData: readonly VolatilityPoint[],
): SeriesPoint[] =>
  toPoints(data, ivData, OPTION_COLUMNS).map((point) =>
    isValidTimeSeriesVolPoint(point) ? point : { ...point, iv: null },
  );

interface Candle {
  readonly open: number;
  readonly close: number;
  readonly low: number;
  readonly high: number;
}

/** Null for an interval without a trade, which comes as zeros. */
export function candleOf({ open, high, low, price: close }: SeriesPoint): Candle | null {
  if (open === null || high === null || low === null || close === null) return null;
  return open === 0 && high === 0 && low === 0 ? null : { open, close, low, high };
}

export const isChangeUp = (change: string): boolean => (toNumber(change) ?? Number.NaN) >= 0;

export function isCandleUp(point: SeriesPoint): boolean {
  const candle = candleOf(point);
  return candle ? candle.close >= candle.open : isChangeUp(point.change);
}
