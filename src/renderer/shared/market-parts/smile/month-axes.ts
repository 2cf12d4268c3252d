import { formatNumber } from '@/shared-core/format/numbers';
import type { ChartDescription } from './chart-description';
import type { SmilePoint, VolatilityExpiryData } from './expiry-data';
import { MARKET_SERIES, validPoints } from './month-series';
import { strikeLabels } from './strike-labels';

const DRAWN_VOLATILITIES = [
  ...MARKET_SERIES.map(([field]) => field),
  'theovol_tday',
  'theovol_yday',
] as const;

/** One decimal, and a point of room on both sides. */
function volatilityRange(points: readonly SmilePoint[]): { min: number; max: number } {
  if (points.length === 0) return { min: 0, max: 0 };
  const volatilities = points.map(([, volatility]) => volatility);
  const rounded = (value: number) => Number(formatNumber(value, 1));
  return { min: rounded(Math.min(...volatilities) - 1), max: rounded(Math.max(...volatilities) + 1) };
}

/** The axes from the first to the last of the month's strikes, and as high as its volatilities there. */
export function monthAxes(
  { xAxis, yAxis: [volatilityAxis, ...otherAxes] }: ChartDescription,
  data: VolatilityExpiryData,
  mostLabels: number,
): Pick<ChartDescription, 'xAxis' | 'yAxis'> {
  const [min, max] = data.display_strike as readonly [number, number];
  const shownPoints = (field: (typeof DRAWN_VOLATILITIES)[number]) =>
    validPoints(data[field]).filter(([strike]) => strike >= min && strike <= max);
  const strikes = shownPoints('theovol_tday').map(([strike]) => strike);
  const axisLabel = { ...(xAxis.axisLabel as object), ...strikeLabels(strikes, mostLabels) };
  return {
    xAxis: { ...xAxis, min, max, axisLabel },
    yAxis: [{ ...volatilityAxis, ...volatilityRange(DRAWN_VOLATILITIES.flatMap(shownPoints)) }, ...otherAxes],
  };
}
