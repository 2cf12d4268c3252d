import { drawChartPicture } from '@/components/charts/chart-picture';
import type { ChartDescription, ChartSeries } from '../smile/chart-description';
import { TODAY_VOLATILITY, YESTERDAY_VOLATILITY } from '../smile/smile-looks';
import { strikeLabels } from '../smile/strike-labels';
import {
  readSeriesPoints,
  VOLATILITY_SHARE_CHART_HEIGHT,
  VOLATILITY_SHARE_CHART_WIDTH,
} from './share-geometry';

const SHARE_CAPTURE_SCALE = 1.5;
/** Of the strikes' width, left free on both sides. */
const SHARE_X_TIGHT_PAD_RATIO = 0.02;

/** Those that have a volatility, by size. */
const strikesOf = (series: readonly ChartSeries[]): number[] => {
  const points = [TODAY_VOLATILITY, YESTERDAY_VOLATILITY].flatMap((name) => readSeriesPoints(series, name));
  return [...new Set(points.map(([strike]) => strike))].sort((a, b) => a - b);
};

function wholeAxis({ series, xAxis }: ChartDescription): ChartDescription['xAxis'] {
  const strikes = strikesOf(series);
  const [min = 0, max = 0] = [strikes[0], strikes.at(-1)];
  if (max <= min) return xAxis;
  const pad = (max - min) * SHARE_X_TIGHT_PAD_RATIO;
  const axisLabel = { ...(xAxis.axisLabel as object), ...strikeLabels(strikes) };
  return { ...xAxis, min: min - pad, max: max + pad, axisLabel };
}

/** The smile as a picture for the share card, closer to its strikes than on the screen. */
export function captureShareImage(options: ChartDescription): string | undefined {
  const { grid, legend } = options;
  return drawChartPicture(
    {
      ...options,
      tooltip: undefined,
      grid: { ...grid, left: 30, right: 44 },
      legend: { ...legend, textStyle: { ...(legend.textStyle as object), color: 'var(--muted-foreground)' } },
      xAxis: wholeAxis(options),
    },
    {
      width: VOLATILITY_SHARE_CHART_WIDTH * SHARE_CAPTURE_SCALE,
      height: VOLATILITY_SHARE_CHART_HEIGHT * SHARE_CAPTURE_SCALE,
    },
  );
}
