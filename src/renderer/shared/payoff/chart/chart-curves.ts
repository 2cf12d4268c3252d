/*
 * Turns a strategy into SVG paths in the plot's units. buildChartCurves samples the value lines
 * and the chance curve together at shared prices, and a curve's index in a point's values ties
 * together its sampling, its scale and its path. The earlier strategy is sampled on its own, with
 * its own strikes, but drawn in the same frame. An unknown value empties the path of its curve,
 * and the area made from it.
 */
import { GREEK_OUTPUT_COLORS } from '@/strategy-core/display/greek-tables';
import { type LineStyle, StrategyChartLines } from '@/strategy-core/display/strategy-chart-lines';
import type { OutputType } from '@/strategy-core/strategy/output-type';
import type { Strategy } from '@/strategy-core/strategy/strategy';
import type { ChartFrame } from './chart-frame';
import { type ChartPoint, calculateChartPoints } from './chart-points';
import {
  buildDistributionMarkers,
  calculateProbability,
  type DistributionMarker,
  type PriceOutlook,
} from './distribution';
import { linearScale } from './linear-scale';

export interface ChartCurve extends LineStyle {
  /** From the plot's corner; empty when the values are not known. */
  path: string;
  /** Between its highest and its lowest point. */
  height: number;
}

interface ChartDistribution {
  outlook: PriceOutlook;
  path: string;
  markers: DistributionMarker[];
  /** Where a chance stands in the plot. */
  getY(chance: number): number;
}

export interface CurvesRequest {
  strategy: Strategy;
  lineDtes: readonly number[];
  outputType: OutputType;
  breakevens: readonly number[];
  outlook?: PriceOutlook;
  impliedMove?: number;
  previous?: { strategy: Strategy; dte: number };
}

export interface ChartCurves {
  lines: ChartCurve[];
  /** Between the first line and zero. */
  areaPath: string;
  previousPath: string;
  distribution?: ChartDistribution;
}

/** The highest chance stays below the plot's edge. */
const CHANCE_TOP = 0.15;

/**
 * Undefined for a type without a colour of its own, which makes the layers fall back to the profit
 * and loss gradients.
 */
export function getGreekColor(type: OutputType): string | undefined {
  return (GREEK_OUTPUT_COLORS as Partial<Record<OutputType, string>>)[type];
}

export function buildChartCurves(request: CurvesRequest, frame: ChartFrame): ChartCurves {
  const { strategy, lineDtes, outputType, breakevens, outlook, previous } = request;
  // For a plot 200 high, a chance of 1 stands at 30, 0.5 at 115 and 0 at the lower edge, 200.
  const getChanceY = linearScale([1, 0], [CHANCE_TOP * frame.height, frame.height]);
  const points = calculateChartPoints({
    ...getPlot(frame),
    corners: [...strategy.strikes, ...breakevens],
    getValues(price) {
      const values = lineDtes.map((dte) => strategy.getTheoreticalAs(price, dte, outputType));
      // The chance goes last, so its index is lineDtes.length: with two lines, 0 and 1 are values
      // and 2 is the chance. The choice of scale in getHeight and the trace of the distribution
      // rely on this order.
      return outlook ? [...values, calculateProbability(outlook, price)] : values;
    },
    getHeight: (value, curve) => (curve < lineDtes.length ? frame.yScale(value) : getChanceY(value)),
  });

  const trace = (curve: number, getY: (value: number) => number) => drawLine(points, frame, curve, getY);
  const lines = lineDtes.map((_, index) => {
    // Unknown values are dropped first, since a single NaN would spoil both maximum and minimum.
    // The resulting height sets how wide LineGradient makes the turn from profit to loss.
    const heights = points.map(({ values }) => frame.yScale(values[index]!)).filter(Number.isFinite);
    return {
      ...StrategyChartLines.getStyle(index, lineDtes.length),
      path: trace(index, frame.yScale),
      height: heights.length > 0 ? Math.max(...heights) - Math.min(...heights) : 0,
    };
  });
  return {
    lines,
    areaPath: closeArea(trace(0, frame.yScale), frame.width, frame.zeroY),
    previousPath: previous ? drawPrevious(previous, outputType, frame) : '',
    distribution: outlook && {
      outlook,
      path: closeArea(trace(lineDtes.length, getChanceY), frame.width, frame.height),
      markers: buildDistributionMarkers(outlook, request.impliedMove ?? 0),
      getY: getChanceY,
    },
  };
}

/**
 * Uses the present frame's scales, so both curves can be compared; what rises beyond the plot is
 * cut off by the clip path in ChartCurvesLayer.
 */
function drawPrevious(
  { strategy, dte }: { strategy: Strategy; dte: number },
  outputType: OutputType,
  frame: ChartFrame,
): string {
  const points = calculateChartPoints({
    ...getPlot(frame),
    corners: strategy.strikes,
    getValues: (price) => [strategy.getTheoreticalAs(price, dte, outputType)],
    getHeight: frame.yScale,
  });
  return drawLine(points, frame, 0, frame.yScale);
}

/**
 * Reads the price range back from the scale, so the samples span the plot from edge to edge.
 */
function getPlot({ xScale, width }: ChartFrame): { from: number; to: number; width: number } {
  return { from: xScale.invert(0), to: xScale.invert(width), width };
}

/**
 * To a tenth of a unit, which keeps the paths short: 12.345 becomes 12.3.
 */
const round = (value: number) => Math.round(value * 10) / 10;

/** One stroke through all points; nothing when a value is not known. */
function drawLine(
  points: readonly ChartPoint[],
  { xScale }: ChartFrame,
  curve: number,
  getY: (value: number) => number,
): string {
  let path = '';
  for (const { underlying, values } of points) {
    const y = getY(values[curve]!);
    // Gives up the whole curve instead of leaving a gap, as a stroke joined across it would show
    // values that are not known.
    if (!Number.isFinite(y)) return '';
    // The path is empty only at the first point, which therefore gets the M.
    path += `${path ? 'L' : 'M'}${round(xScale(underlying))},${round(y)}`;
  }
  return path;
}

/** Down from a line over the whole width to a level, and back. */
function closeArea(line: string, width: number, y: number): string {
  // Expects a line from the left edge to the right one. With width 300 and level 120 it appends
  // L300,120L0,120Z; an empty line stays empty, so no bare rectangle or stray corner is drawn.
  return line && `${line}L${round(width)},${round(y)}L0,${round(y)}Z`;
}
