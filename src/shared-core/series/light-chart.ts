import type { Bar } from '../calendar/realtime-bars';
import type { DisplayRange } from '../calendar/session-types';
import { formatTime, TIME_FORMATS } from '../clock';
import { type ChartBar, dedupeByTime } from './chart-bars';
import { minuteSeries } from './minute-series';
import { parseUtcTimestampSeconds } from './trade-time';

export function generateLightChartMinuteSeries(ranges: readonly DisplayRange[]): string[] {
  return minuteSeries(ranges, TIME_FORMATS.MINUTE);
}

interface LightChartValuePoint {
  time: number;
  value: number;
}

interface LightChartLinePoint extends LightChartValuePoint {
  customValues: ChartBar;
}

interface LightChartCandlePoint extends Bar {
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
