import { StrategyChartLines } from '@/strategy-core/display/strategy-chart-lines';
import type { OutputType } from '@/strategy-core/strategy/output-type';
import type { Strategy } from '@/strategy-core/strategy/strategy';
import { formatYAxisTickLabel } from './chart-values';
import { type LinearScale, linearScale } from './linear-scale';

/**
 * The box that the chart is laid out in. It is stretched over its element: a text keeps its size in pixels, and so
 * takes less or more of the box's own units.
 */
export interface ChartBox {
  width: number;
  height: number;
  /** Pixels in one unit. */
  scaleX: number;
  scaleY: number;
  /** In pixels. */
  measureText(text: string, bold?: boolean): number;
}

interface ChartTick {
  value: number;
  /** From the plot's corner. */
  place: number;
  text: string;
}

export interface ChartFrame {
  left: number;
  top: number;
  /** Of the plot. */
  width: number;
  height: number;
  xScale: LinearScale;
  yScale: LinearScale;
  /** Where the zero line stands; at an edge when 0 lies outside. */
  zeroY: number;
  xTicks: ChartTick[];
  yTicks: ChartTick[];
}

export interface FrameRequest {
  strategy: Strategy;
  lineDtes: readonly number[];
  outputType: OutputType;
  priceRange: [number, number];
  small: boolean;
  /** Height of what stands above the plot. */
  header: number;
  formatPrice(price: number): string;
}

/** Stands before the prices of the horizontal axis. */
export const PRICE_AXIS_NAME = '标的';

/** Pixels from the texts of the vertical axis to the plot, with the tick marks. */
const Y_TICK_ROOM = 12;
const NAME_GAP = 4;
const X_TICK_DISTANCE = 44;
const Y_TICK_DISTANCE = 18;
const RIGHT_MARGIN = 24;

export function buildChartFrame(request: FrameRequest, box: ChartBox): ChartFrame {
  const { strategy, lineDtes, outputType, priceRange, small, header, formatPrice } = request;
  const [lowest, highest] = priceRange;
  const top = (small ? 1 : 6) + header;
  const bottom = small ? 16 : 26;
  const height = Math.max(1, box.height - top - bottom);

  const domain = StrategyChartLines.getYDomain(strategy, lineDtes, highest, lowest, outputType);
  const [upper, lower] = domain.extent;
  const isKnown = Number.isFinite(upper - lower);
  const yScale = linearScale(isKnown ? [upper, lower] : [1, -1], [0, height]);
  const yTicks = small || !isKnown ? [] : buildCompactYTicks(yScale, box.height);

  const left = small ? 16 : getLeftMargin(yTicks, formatPrice(priceRange[0]), box);
  const width = Math.max(1, box.width - left - (small ? 0 : RIGHT_MARGIN));
  const xScale = linearScale(priceRange, [0, width]);
  const zeroY = Math.min(Math.max(yScale(0), 0), height);
  const xTicks = small ? [] : buildCompactXTicks(xScale, box.width, formatPrice);
  return { left, top, width, height, xScale, yScale, zeroY, xTicks, yTicks };
}

/**
 * Room for the values, and below them for the axis' name before a price at the very edge. Each figure counts as the
 * widest with as many digits, so that the plot stands still while it changes.
 */
function getLeftMargin(values: readonly ChartTick[], firstPrice: string, box: ChartBox): number {
  const measure = (figure: string) => box.measureText(figure.replace(/\d/g, '8'));
  const beside = values.map(({ text }) => measure(text) + Y_TICK_ROOM);
  const below = box.measureText(PRICE_AXIS_NAME) + NAME_GAP + measure(firstPrice) / 2;
  return Math.ceil(Math.max(below, ...beside)) / box.scaleX;
}

/** The last tick is always there: it takes the place of the one before, if they stand too near. */
function buildCompactXTicks(
  scale: LinearScale,
  chartWidth: number,
  formatPrice: (price: number) => string,
): ChartTick[] {
  const all = scale.ticks(Math.max(2, Math.floor(chartWidth / 80))).map((value) => ({
    value,
    place: Math.round(scale(value)),
    text: formatPrice(value),
  }));
  const kept = thinOut(all, X_TICK_DISTANCE);
  const last = all.at(-1);
  if (last && kept.at(-1) !== last) kept.splice(-1, 1, last);
  return kept;
}

function buildCompactYTicks(scale: LinearScale, chartHeight: number): ChartTick[] {
  const all = scale.ticks(Math.max(2, Math.floor(chartHeight / 50))).map((value) => ({
    value,
    place: Math.round(scale(value)),
    text: formatYAxisTickLabel(value),
  }));
  return thinOut(all, Y_TICK_DISTANCE);
}

function thinOut(ticks: readonly ChartTick[], distance: number): ChartTick[] {
  const kept: ChartTick[] = [];
  for (const tick of ticks) {
    const last = kept.at(-1);
    if (!last || Math.abs(tick.place - last.place) >= distance) kept.push(tick);
  }
  return kept;
}
