/*
 * Holds what the drawing of one indicator shares, and works out the attributes a figure defines
 * for itself. The scene is built once per indicator and drawing, then passed to the line and shape
 * functions.
 */
import type { DevicePixels } from '@/charts/surface/device-pixels';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import type { XAxis, YAxis } from '../axis/axis-contract';
import type { BarSpace, Bounding } from '../bar';
import type { ChartStore, Indicator } from '../contract';
import { type PreparedFigure, rowsAt } from '../indicators/indicator-figures';
import type { IndicatorStyle } from '../styles/style-types';

/** What the figures of one indicator are drawn with. */
export type IndicatorScene = {
  ctx: CanvasRenderingContext2D;
  pixels: DevicePixels;
  store: ChartStore;
  indicator: Indicator;
  defaultStyles: IndicatorStyle;
  bounding: Readonly<Bounding>;
  barSpace: BarSpace;
  xAxis: XAxis;
  yAxis: YAxis;
  /**
   * From a value on the indicator's axis to a y in the pane.
   */
  toPixel: (value: number) => number;
  /** First and, exclusively, last row on screen. */
  from: number;
  to: number;
};

/** A figure's own idea of its shape at one bar. */
export function attrsAt(scene: IndicatorScene, { figure }: PreparedFigure, index: number) {
  if (!figure.attrs) return undefined;
  const { indicator, bounding, barSpace, xAxis, yAxis, store, toPixel } = scene;
  const coordinateOf = (at: number) => {
    const place: Record<string, number> & { x: number } = { x: store.dataIndexToCoordinate(at) };
    // All figures of the indicator are placed, not just this one, so that a shape can span two of
    // them. One without a value has no key here.
    for (const { key } of indicator.figures) {
      const value = indicator.result[at]?.[key];
      if (isFiniteNumber(value)) place[key] = toPixel(value);
    }
    return place;
  };
  // At the first row, prev still has an x but no values, so the callback must allow for gaps.
  const coordinate = {
    prev: coordinateOf(index - 1),
    current: coordinateOf(index),
    next: coordinateOf(index + 1),
  };
  return figure.attrs({ data: rowsAt(indicator, index), coordinate, bounding, barSpace, xAxis, yAxis });
}
