import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import { clamp } from '@/shared-core/format/numbers';
import type { ImpliedRange } from '@/strategy-core/table/implied-range';
import type { HeatColumn } from './heatmap-columns';

/** In the chart's pixels. An edge is missing where it lies outside of the prices in view. */
export interface HeatmapEdges {
  readonly top: number | undefined;
  readonly bottom: number | undefined;
  readonly left: number;
  readonly width: number;
}

const MARGIN = 8;
const NARROWEST = 28;
const LEAST_SEEN = 16;
/** As a share of the price. */
const LEAST_CHANGE = 0.0001;

/** Where the map's highest and lowest prices lie on the chart; none while it is out of view. */
export function measureHeatmapEdges(
  chart: CanvasChart,
  columns: readonly HeatColumn[],
): HeatmapEdges | undefined {
  const [first, last] = [columns[0], columns.at(-1)];
  const pane = chart.layout.get().panes[0]?.plot;
  if (!first || !last || !pane || !(pane.height > 0 && pane.width > 0)) return undefined;
  const edgeOf = (price = Number.NaN) => {
    const y = chart.priceToCoordinate(price);
    const isSeen = y !== undefined && y >= pane.y - MARGIN && y <= pane.y + pane.height + MARGIN;
    return isSeen ? Math.round(y) : undefined;
  };
  const top = edgeOf(first.levels.at(-1)?.price);
  const bottom = edgeOf(first.levels[0]?.price);
  const [from, to] = [first, last].map(({ time }) => chart.timeToCoordinate(time));
  if (from === undefined || to === undefined || (top === undefined && bottom === undefined)) return undefined;
  const middle = (from + to) / 2;
  const half = Math.max(to - from, NARROWEST) / 2;
  const left = clamp(middle - half, 0, pane.width);
  const right = clamp(middle + half, 0, pane.width);
  if (right - left < LEAST_SEEN) return undefined;
  return { top, bottom, left: Math.round(pane.x + left), width: Math.round(right - left) };
}

export const sameEdges = (one: HeatmapEdges | undefined, other: HeatmapEdges | undefined): boolean =>
  one?.top === other?.top &&
  one?.bottom === other?.bottom &&
  one?.left === other?.left &&
  one?.width === other?.width;

/** The range whose edge lies at a price; none when it is the same as before. */
export function rangeFromEdgePrice(
  price: number,
  underlyingPrice: number | undefined,
  range: ImpliedRange | undefined,
): ImpliedRange | undefined {
  if (!range || !underlyingPrice || !(underlyingPrice > 0) || !Number.isFinite(price)) return undefined;
  const share = Math.abs(price - underlyingPrice) / underlyingPrice;
  const currentValue = clamp(share, Math.min(range.min, range.max), Math.max(range.min, range.max));
  return Math.abs(currentValue - range.currentValue) < LEAST_CHANGE ? undefined : { ...range, currentValue };
}
