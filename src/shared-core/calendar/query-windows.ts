import {
  addDays,
  DAY_MS,
  HOUR_MS,
  instantOf,
  MINUTE_MS,
  type Moment,
  minuteOfDay,
  startOfDay,
  type TimeInput,
} from '../clock';
import { formatSeriesTime, getFrequencyMinutes, parseSeriesTime } from './series-time';
import { resolveSymbolTradingRanges, type SessionSymbolInfo } from './symbol-window';
import { UNION_SCHEDULE } from './trade-time';

export const TIME_RANGE_PRESETS = ['1D', '7D', '15D', '30D'] as const;
export type TimeRange = (typeof TIME_RANGE_PRESETS)[number];
/** The presets are also written in lower case. */
export type TimeRangeInput = TimeRange | Lowercase<TimeRange>;

export type QueryFrequency = '5m' | '30m' | '60m';

/** Texts "YYYY-MM-DD HH:mm:ss". */
export interface TimeWindow {
  startTime: string;
  endTime: string;
}

export interface TimeSeriesQueryWindow extends TimeWindow {
  freq: QueryFrequency;
}

/** When the market closes for the day, for series that are filled up to it. */
export const DEFAULT_MARKET_CLOSE_HOUR = 15;
export const DEFAULT_MARKET_CLOSE_MINUTE = 0;

const RANGE_DAYS: Readonly<Record<TimeRange, number>> = { '1D': 1, '7D': 7, '15D': 15, '30D': 30 };

export function normalizeTimeRange(range: TimeRangeInput): TimeRange {
  return range.toUpperCase() as TimeRange;
}

export function getRangeDays(range: TimeRangeInput): number {
  return RANGE_DAYS[normalizeTimeRange(range)];
}

/** The smallest preset that holds a span of so many days. */
export function resolveTimeRangePresetByDays(days: number): TimeRange {
  return TIME_RANGE_PRESETS.find((range) => days <= RANGE_DAYS[range]) ?? '30D';
}

/** How the time axis of a profit chart writes its labels. */
export function getProfitChartTickFormat(range: TimeRangeInput): string {
  return getRangeDays(range) > 1 ? 'MM-DD' : 'HH:mm';
}

export function resolveTimeSeriesQueryFrequencyByDays(days: number): QueryFrequency {
  if (days > 15) return '60m';
  return days > 1 ? '30m' : '5m';
}

export function resolveTimeSeriesQueryFrequency(
  start: TimeInput,
  end: TimeInput = Date.now(),
): QueryFrequency {
  return resolveTimeSeriesQueryFrequencyByDays(Math.trunc((instantOf(end) - instantOf(start)) / DAY_MS));
}

/** From the start of the day that many calendar days ago to now. */
export function getCalendarTimeWindow(range: TimeRangeInput, now: Moment = Date.now()): TimeWindow {
  const start = startOfDay(addDays(now, -getRangeDays(range)));
  return { startTime: formatSeriesTime(start), endTime: formatSeriesTime(now) };
}

export function buildTimeSeriesQueryWindow(
  range: TimeRangeInput,
  now: Moment = Date.now(),
): TimeSeriesQueryWindow {
  const freq = resolveTimeSeriesQueryFrequencyByDays(getRangeDays(range));
  return { ...getCalendarTimeWindow(range, now), freq };
}

export function buildTimeSeriesQueryWindowFromUnixSeconds(
  { from, to }: { from: number; to: number },
  { days }: { days?: number } = {},
): TimeSeriesQueryWindow {
  if (!Number.isFinite(from) || !Number.isFinite(to) || from >= to) {
    throw new Error('无效的分时查询时间窗口');
  }
  const freq =
    days === undefined
      ? resolveTimeSeriesQueryFrequency(from * 1000, to * 1000)
      : resolveTimeSeriesQueryFrequencyByDays(days);
  return { startTime: formatSeriesTime(from * 1000), endTime: formatSeriesTime(to * 1000), freq };
}

/** From the first to the last trading minute of the range's trading days. */
export function getSessionTimeWindow(
  range: TimeRangeInput,
  symbolInfo?: SessionSymbolInfo | null,
): TimeWindow {
  const days = getRangeDays(range);
  const window = resolveSymbolTradingRanges(symbolInfo, days);
  const { startTime, endTime } = buildTimeSeriesQueryWindowFromUnixSeconds(window, { days });
  return { startTime, endTime };
}

export interface TrailingTimesRequest {
  times: readonly string[];
  freq: string | null | undefined;
  closeHour?: number;
  closeMinute?: number;
  fillUntilClose?: boolean;
  now?: Moment;
}

/** Points stand at the end of their period: none at an opening, nor in the break at noon. */
const endsPeriod = (time: number) =>
  UNION_SCHEDULE.some(({ start, end }) => start < minuteOfDay(time) && minuteOfDay(time) <= end);

/** The times that a day's series still lacks, from its last point up to now or to the close. */
export function buildTrailingMarketCloseTimes(request: TrailingTimesRequest): string[] {
  const { times, freq, fillUntilClose = false } = request;
  const { closeHour = DEFAULT_MARKET_CLOSE_HOUR, closeMinute = DEFAULT_MARKET_CLOSE_MINUTE } = request;
  const now = (request.now ?? Date.now()).valueOf();
  const step = (getFrequencyMinutes(freq) ?? 0) * MINUTE_MS;
  if (step === 0) return [];
  const close = startOfDay(now) + closeHour * HOUR_MS + closeMinute * MINUTE_MS;
  const end = fillUntilClose || now >= close ? close : now;
  let latest = Number.NEGATIVE_INFINITY;
  for (const time of times) latest = Math.max(latest, parseSeriesTime(time) ?? latest);
  if (!Number.isFinite(latest) || startOfDay(latest) !== startOfDay(end)) return [];
  const trailing: string[] = [];
  for (let time = latest + step; time <= end; time += step) {
    if (endsPeriod(time)) trailing.push(formatSeriesTime(time));
  }
  return trailing;
}
