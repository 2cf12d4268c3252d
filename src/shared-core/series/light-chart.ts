import type { DisplayRange } from '../calendar/session-types';
import { formatTime, MINUTE_MS, parseTime, TIME_FORMATS } from '../clock';
import { calculateChangePercentage } from '../format/numbers';
import type { ProductProfile } from '../products/product-profile';
import { type ChartBar, dedupeByTime } from './chart-bars';
import type { DailyOhlcRecord } from './history-bars';
import { parseUtcTimestampSeconds } from './trade-time';

export type LightChartResolution = '1' | '5' | '1D';

export interface LightChartModeOption {
  value: LightChartResolution;
  label: string;
}

const MODE_OPTIONS: readonly LightChartModeOption[] = [
  { value: '1', label: '分时' },
  { value: '5', label: '5日' },
  { value: '1D', label: '日K' },
];

/** Every product offers every mode. */
export function getAvailableLightChartModeOptions(_profile?: ProductProfile | null): LightChartModeOption[] {
  return [...MODE_OPTIONS];
}

export function resolveEffectiveLightChartResolution(
  profile: ProductProfile | null | undefined,
  current: string,
): LightChartResolution | undefined {
  const allowed = getAvailableLightChartModeOptions(profile).map((option) => option.value);
  return allowed.find((value) => value === current) ?? allowed.find((value) => value === '1') ?? allowed[0];
}

export type LightChartSeriesStyle = 'baseline' | 'candlestick';

export function defaultMainSeriesStyleForResolution(resolution: string): LightChartSeriesStyle {
  return resolution === '1D' ? 'candlestick' : 'baseline';
}

export function resolveLightChartMainSeriesStyle(
  resolution: string,
  styleByResolution: Readonly<Partial<Record<string, LightChartSeriesStyle>>> | null | undefined,
): LightChartSeriesStyle {
  return styleByResolution?.[resolution] ?? defaultMainSeriesStyleForResolution(resolution);
}

/** Every minute from `start` to `end`, both included. */
export function minutesBetween(start: number, end: number): number[] {
  const minutes: number[] = [];
  for (let time = start; time <= end; time += MINUTE_MS) minutes.push(time);
  return minutes;
}

export function generateLightChartMinuteSeries(ranges: readonly DisplayRange[]): string[] {
  return ranges.flatMap(({ start, end }) =>
    minutesBetween(parseTime(start) ?? Number.NaN, parseTime(end) ?? Number.NaN).map((time) =>
      formatTime(time, TIME_FORMATS.MINUTE),
    ),
  );
}

export interface LightChartValuePoint {
  time: number;
  value: number;
}

export interface LightChartLinePoint extends LightChartValuePoint {
  customValues: ChartBar;
}

export interface LightChartCandlePoint {
  time: number;
  open: number;
  high: number;
  low: number;
  close: number;
  volume?: number;
  customValues: ChartBar;
}

export type LightChartPoint = LightChartLinePoint | LightChartCandlePoint;

export function formatLightChartMinuteTimeRange(ranges: readonly DisplayRange[]): LightChartValuePoint[] {
  const times = generateLightChartMinuteSeries(ranges).map(parseUtcTimestampSeconds);
  return dedupeByTime(times.map((time) => ({ time, value: 0 })));
}

const isPresent = (value: unknown) => value !== null && value !== undefined;

const hasDailyOhlc = (bar: ChartBar) => [bar.open, bar.high, bar.low, bar.close].every(isPresent);
const hasCloseAndTime = (bar: ChartBar) => isPresent(bar.close) && isPresent(bar.time);

function chartTimeOf(bar: ChartBar, isDaily: boolean): number {
  return parseUtcTimestampSeconds(formatTime(bar.time, isDaily ? TIME_FORMATS.DAY : TIME_FORMATS.SECOND));
}

export function formatLightChartKlineData(
  bars: readonly ChartBar[],
  isDaily: boolean,
  asCandlestick = isDaily,
): LightChartPoint[] {
  return bars.filter(asCandlestick ? hasDailyOhlc : hasCloseAndTime).map((bar) => {
    const time = chartTimeOf(bar, isDaily);
    const customValues = { ...bar };
    const { open, high, low, close, volume } = bar;
    return asCandlestick
      ? { time, open, high, low, close, volume, customValues }
      : { time, value: close, customValues };
  });
}

export function formatLightChartVolatilityData(
  bars: readonly ChartBar[],
  isDaily: boolean,
): LightChartValuePoint[] {
  return bars.filter(hasCloseAndTime).map((bar) => ({ time: chartTimeOf(bar, isDaily), value: bar.close }));
}

export function formatLightChartOpenInterestData(points: readonly LightChartPoint[]): LightChartValuePoint[] {
  return dedupeByTime(
    points.flatMap(({ time, customValues }) =>
      customValues.oi === undefined ? [] : [{ time, value: customValues.oi }],
    ),
  );
}

export interface LightChartVolumePoint extends LightChartValuePoint {
  color: string;
}

export function buildLightChartVolumeDataPoint(
  time: number,
  volume: number,
  open: number,
  close: number,
): LightChartVolumePoint {
  return { time, value: volume, color: close >= open ? 'var(--zent-red)' : 'var(--zent-green)' };
}

export function formatLightChartVolumeData(
  points: readonly LightChartPoint[],
  isDaily: boolean,
): LightChartVolumePoint[] {
  return dedupeByTime(
    points.flatMap((point) => {
      const isCandle = 'open' in point;
      const plotted = isCandle ? point.close : point.value;
      const source: Partial<ChartBar> = isDaily && isCandle ? point : point.customValues;
      if (!isPresent(source.volume)) return [];
      const close = source.close ?? plotted;
      return [buildLightChartVolumeDataPoint(point.time, source.volume ?? 0, source.open ?? close, close)];
    }),
  );
}

export interface LightChartPriceInfo {
  currentPrice: number;
  percentageChange: number;
  preClose?: number;
  preClose1w?: number;
}

/** What the page's header takes from a last bar; the close before the five-day window is sent by some. */
export function buildLightChartPriceInfo(
  bar: DailyOhlcRecord & { pre_close_1w?: number | null },
): Partial<LightChartPriceInfo> {
  const { close, pre_close, pre_close_1w } = bar;
  return {
    ...(close && { currentPrice: close, percentageChange: calculateChangePercentage(pre_close, close) }),
    ...(pre_close && { preClose: pre_close }),
    ...(pre_close_1w && { preClose1w: pre_close_1w }),
  };
}

export interface LightChartIndicators {
  skew: number;
  skewPercentile: number;
  atmv: number;
  atmv_1d_pre: number;
  atmvPercentile: number;
  rv22: number;
  isReadyFit: boolean;
}

const INDICATOR_FIELDS = {
  skew: 'skew',
  skew_percentile: 'skewPercentile',
  atmv: 'atmv',
  atmv_1d_pre: 'atmv_1d_pre',
  atmv_percentile: 'atmvPercentile',
  rv22: 'rv22',
} as const;

/** Only what the record carries; null when it carries none of it. */
export function formatLightChartIndicatorUpdates(
  record: Readonly<Record<string, unknown>>,
): Partial<LightChartIndicators> | null {
  const updates: Partial<LightChartIndicators> = {};
  for (const [source, field] of Object.entries(INDICATOR_FIELDS)) {
    if (source in record) updates[field] = Number(record[source] ?? 0);
  }
  if ('ready_fit' in record) updates.isReadyFit = Boolean(record.ready_fit ?? false);
  return Object.keys(updates).length > 0 ? updates : null;
}
