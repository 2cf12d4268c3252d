import { drawChartPicture } from '@/components/charts/chart-picture';
import type { ChartDescription, ChartSeries } from '../smile/chart-description';
import { TODAY_VOLATILITY, YESTERDAY_VOLATILITY } from '../smile/smile-options';
import {
  readSeriesPoints,
  VOLATILITY_SHARE_CHART_HEIGHT,
  VOLATILITY_SHARE_CHART_WIDTH,
} from './share-geometry';

const SHARE_CAPTURE_SCALE = 1.5;
/** Of the strikes' width, left free on both sides. */
const SHARE_X_TIGHT_PAD_RATIO = 0.02;

/** The strikes that have a volatility. */
function readIvStrikeExtent(
  series: readonly ChartSeries[],
): { readonly min: number; readonly max: number } | null {
  const strikes = [TODAY_VOLATILITY, YESTERDAY_VOLATILITY]
    .flatMap((name) => readSeriesPoints(series, name))
    .map(([strike]) => strike);
  const [min, max] = [Math.min(...strikes), Math.max(...strikes)];
  return max > min ? { min, max } : null;
}

/** The smile as a picture for the share card, closer to its strikes than on the screen. */
export function captureShareImage(options: ChartDescription): string | undefined {
  const extent = readIvStrikeExtent(options.series);
  const pad = extent ? (extent.max - extent.min) * SHARE_X_TIGHT_PAD_RATIO : 0;
  const { grid, xAxis, legend } = options;
  return drawChartPicture(
    {
      ...options,
      tooltip: undefined,
      grid: { ...grid, left: 30, right: 44 },
      legend: { ...legend, textStyle: { ...(legend.textStyle as object), color: 'var(--muted-foreground)' } },
      xAxis: extent ? { ...xAxis, min: extent.min - pad, max: extent.max + pad } : xAxis,
    },
    {
      width: VOLATILITY_SHARE_CHART_WIDTH * SHARE_CAPTURE_SCALE,
      height: VOLATILITY_SHARE_CHART_HEIGHT * SHARE_CAPTURE_SCALE,
    },
  );
}
