import { clamp, toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import type { ChartSeries } from '../smile/chart-description';
import type { VolatilityChart } from '../smile/smile-charts';
import { TODAY_VOLATILITY, YESTERDAY_VOLATILITY } from '../smile/smile-looks';
import { readStrikePoint, type StrikePoint, seriesBaseName } from '../smile/strike-open-interest';

export const VOLATILITY_SHARE_CHART_WIDTH = 368;
export const VOLATILITY_SHARE_CHART_HEIGHT = 220;

const PAD = { top: 8, right: 8, bottom: 18, left: 8 };
const PLOT_WIDTH = VOLATILITY_SHARE_CHART_WIDTH - PAD.left - PAD.right;
const PLOT_HEIGHT = VOLATILITY_SHARE_CHART_HEIGHT - PAD.top - PAD.bottom;
/** The smile lies above the open interest. */
const SMILE_HEIGHT = PLOT_HEIGHT * 0.62;
const HALF_INTEREST_HEIGHT = (PLOT_HEIGHT * 0.38) / 2;

export interface ShareBarRect {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** The smile of a share card whose chart could not be photographed. */
export interface VolatilityShareGeometry {
  /** Empty without any point. */
  readonly todayPath: string;
  readonly yesterdayPath: string;
  readonly callBars: readonly ShareBarRect[];
  readonly putBars: readonly ShareBarRect[];
  readonly zeroY: number;
  readonly forwardX: number | null;
}

/** The points of the first series of that name, by ascending strike. */
export function readSeriesPoints(series: readonly ChartSeries[], baseName: string): StrikePoint[] {
  const found = series.find(({ name }) => seriesBaseName(name).trim() === baseName);
  return (found?.data ?? [])
    .map(readStrikePoint)
    .filter((point) => point !== null)
    .sort(([a], [b]) => a - b);
}

type Scale = (value: number) => number;

const linePath = (points: readonly StrikePoint[], x: Scale, y: Scale): string =>
  points
    .map(([strike, value], index) => `${index ? 'L' : 'M'}${x(strike).toFixed(2)} ${y(value).toFixed(2)}`)
    .join(' ');

export function buildVolatilityShareGeometry({
  options,
  underlying,
}: Pick<VolatilityChart, 'options' | 'underlying'>): VolatilityShareGeometry | null {
  const [today = [], yesterday = [], calls = [], puts = []] = [
    ...[TODAY_VOLATILITY, YESTERDAY_VOLATILITY, 'strike_oid_c', 'strike_oid_p'],
  ].map((name) => readSeriesPoints(options.series, name));
  const strikes = [...today, ...yesterday, ...calls, ...puts].map(([strike]) => strike);
  const values = [...today, ...yesterday].map(([, value]) => value);
  if (values.length === 0) return null;

  const [lowest, highest] = [Math.min(...strikes), Math.max(...strikes)];
  const highestValue = Math.max(...values);
  // Those of a fund lie within a few tenths.
  const strikeSpan = highest - lowest || 1;
  const valueSpan = Math.max(highestValue - Math.min(...values), 0.01);
  const x: Scale = (strike) => PAD.left + ((strike - lowest) / strikeSpan) * PLOT_WIDTH;
  const y: Scale = (value) => PAD.top + ((highestValue - value) / valueSpan) * SMILE_HEIGHT;

  const zeroY = PAD.top + SMILE_HEIGHT + HALF_INTEREST_HEIGHT;
  const halfBar = Math.min(4, PLOT_WIDTH / strikes.length / 2.2);
  const largest = Math.max(1, ...[...calls, ...puts].map(([, value]) => Math.abs(value)));
  const bars = (points: readonly StrikePoint[], isAbove: boolean) =>
    points.map(([strike, value]): ShareBarRect => {
      const height = (Math.abs(value) / largest) * (HALF_INTEREST_HEIGHT - 2);
      return { x: x(strike) - halfBar, y: isAbove ? zeroY - height : zeroY, width: halfBar * 2, height };
    });
  const forward = toFiniteNumberOrNull(underlying) ?? 0;
  return {
    todayPath: linePath(today, x, y),
    yesterdayPath: linePath(yesterday, x, y),
    callBars: bars(calls, true),
    putBars: bars(puts, false),
    zeroY,
    forwardX: forward > 0 ? x(clamp(forward, lowest, highest)) : null,
  };
}
