import type { DisplayRange } from '../calendar/session-types';
import { formatTime, parseTime, TIME_FORMATS } from '../clock';
import { isFiniteNumber } from '../format/numbers';
import { formatYYYYMM } from '../instruments/expiry';
import { minuteSeries } from './minute-series';

/** The day's prices and volatilities of one contract, as the service sends them. */
export interface PreviewItem {
  symbol?: unknown;
  prices?: unknown;
  volatilities?: unknown;
  intervals?: unknown;
}

export interface PreviewPoint {
  time: string;
  value: number | null;
}

type PreviewSeriesMap = Pick<ReadonlyMap<string, PreviewPoint[]>, 'get'>;

export interface PreviewSeriesMaps {
  priceSeriesMap: PreviewSeriesMap;
  volatilitySeriesMap: PreviewSeriesMap;
}

/** The key of a product month's preview: M:202509. */
export function buildPreviewCode(
  productUnd: string | null | undefined,
  expiry: string | null | undefined,
): string {
  const month = formatYYYYMM(expiry);
  return productUnd && month ? `${productUnd.trim().toUpperCase()}:${month}` : '';
}

function normalizePreviewSymbol(symbol: unknown): string {
  if (typeof symbol !== 'string') return '';
  const [product, month] = symbol.split(':');
  return buildPreviewCode(product, month) || symbol.trim();
}

export function generatePreviewTimeSeries(intervals: readonly DisplayRange[]): string[] {
  return minuteSeries(intervals, TIME_FORMATS.SECOND);
}

/** As the service writes it; there are tens of thousands in one answer. */
const WRITTEN_TIME = /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/;

function toWrittenTime(text: string): string | null {
  if (WRITTEN_TIME.test(text)) return text;
  const time = parseTime(text);
  return time === null ? null : formatTime(time);
}

/** Pairs of a time "YYYY-MM-DD HH:mm:ss" and a number; anything else is left out. */
export function normalizeSeriesValues(values: unknown): [time: string, value: number][] {
  const pairs: unknown[] = Array.isArray(values) ? values : [];
  return pairs.flatMap((pair) => {
    if (!Array.isArray(pair) || typeof pair[0] !== 'string' || !isFiniteNumber(pair[1])) return [];
    const time = toWrittenTime(pair[0]);
    return time === null ? [] : [[time, pair[1]] as [string, number]];
  });
}

function readIntervals(intervals: unknown): DisplayRange[] {
  const list: unknown[] = Array.isArray(intervals) ? intervals : [];
  return list.flatMap((interval) => {
    const { start, end }: Partial<DisplayRange> = Array.isArray(interval)
      ? { start: interval[0], end: interval[1] }
      : ((interval as DisplayRange | null) ?? {});
    return typeof start === 'string' && typeof end === 'string' ? [{ start, end }] : [];
  });
}

/** Also after midnight, when the last price is one of the evening before and the morning is still to come. */
function isInProgress(lastTime: string, intervals: readonly DisplayRange[], today: string): boolean {
  const [first, last] = [intervals[0], intervals.at(-1)];
  const isOfIntervals = first !== undefined && last !== undefined && first.start <= lastTime;
  return lastTime.startsWith(today) || (isOfIntervals && today <= last.end);
}

export function processPreviewItem(
  item: PreviewItem,
  today: string,
  minutesOf: (intervals: readonly DisplayRange[]) => string[] = generatePreviewTimeSeries,
) {
  const symbol = normalizePreviewSymbol(item.symbol);
  if (symbol === '') return null;
  const prices = normalizeSeriesValues(item.prices);
  const intervals = readIntervals(item.intervals);
  // A day in progress fills only the part of the line that has passed.
  const times = isInProgress(prices.at(-1)?.[0] ?? '', intervals, today)
    ? minutesOf(intervals)
    : prices.map(([time]) => time);
  const pointsOf = (values: [string, number][]): PreviewPoint[] => {
    const byTime = new Map(values);
    return times.map((time) => ({ time, value: byTime.get(time) ?? null }));
  };
  return {
    symbol,
    priceData: pointsOf(prices),
    volatilityData: pointsOf(normalizeSeriesValues(item.volatilities)),
  };
}

/** Most products share their trading hours with others. */
function rememberMinutes() {
  const known = new Map<string, string[]>();
  return (intervals: readonly DisplayRange[]): string[] => {
    const key = JSON.stringify(intervals);
    const minutes = known.get(key) ?? generatePreviewTimeSeries(intervals);
    known.set(key, minutes);
    return minutes;
  };
}

/** One answer brings the lines of the whole market. Each is worked out when it is first drawn. */
export function buildPreviewSeriesMaps(
  items: readonly PreviewItem[],
  today: string = formatTime(Date.now(), TIME_FORMATS.DAY),
): PreviewSeriesMaps {
  const minutesOf = rememberMinutes();
  const itemOf = new Map(items.map((item) => [normalizePreviewSymbol(item.symbol), item]));
  const previews = new Map<string, ReturnType<typeof processPreviewItem>>();
  const previewOf = (symbol: string) => {
    const item = itemOf.get(symbol);
    if (item && !previews.has(symbol)) previews.set(symbol, processPreviewItem(item, today, minutesOf));
    return previews.get(symbol);
  };
  return {
    priceSeriesMap: { get: (symbol) => previewOf(symbol)?.priceData },
    volatilitySeriesMap: { get: (symbol) => previewOf(symbol)?.volatilityData },
  };
}
