import type { DevicePixels } from '@/charts/surface/device-pixels';
import type { XAxis, YAxis } from '../axis/axis-contract';
import type { BarSpace, Bounding, Coordinate, Neighbours } from '../bar';
import type { ChartStore, Indicator, IndicatorFigureStyle, IndicatorRow } from '../contract';
import { createFigure } from '../figures/registry';
import { applyStroke } from '../figures/stroke';
import { outermost, valuesOf } from '../indicators/columns';
import type { PreparedFigure } from '../indicators/indicator-figures';
import type { IndicatorStyle, LineStyle } from '../styles/style-types';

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
  toPixel: (value: number) => number;
  /** First and, exclusively, last row on screen. */
  from: number;
  to: number;
};

const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value);

function rowsAt({ result }: Indicator, index: number): Neighbours<IndicatorRow> {
  return { prev: result[index - 1], current: result[index], next: result[index + 1] };
}

function stylesAt(
  scene: IndicatorScene,
  { figure, styles }: PreparedFigure,
  index: number,
): IndicatorFigureStyle {
  const { indicator, barSpace, defaultStyles } = scene;
  const own = figure.styles?.({ data: rowsAt(indicator, index), indicator, barSpace, defaultStyles });
  return own ? { ...styles, ...own } : styles;
}

/** A figure's own idea of its shape at one bar. */
function attrsAt(scene: IndicatorScene, { figure }: PreparedFigure, index: number) {
  if (!figure.attrs) return undefined;
  const { indicator, bounding, barSpace, xAxis, yAxis, store, toPixel } = scene;
  const coordinateOf = (at: number) => {
    const place: Record<string, number> & { x: number } = { x: store.dataIndexToCoordinate(at) };
    for (const { key } of indicator.figures) {
      const value = indicator.result[at]?.[key];
      if (isNumber(value)) place[key] = toPixel(value);
    }
    return place;
  };
  const coordinate = {
    prev: coordinateOf(index - 1),
    current: coordinateOf(index),
    next: coordinateOf(index + 1),
  };
  return figure.attrs({ data: rowsAt(indicator, index), coordinate, bounding, barSpace, xAxis, yAxis });
}

/**
 * Calls back for the rows that can be told apart on screen: where several share a column of pixels, for the one
 * that reaches furthest from the base.
 */
function eachVisible(
  { pixels, barSpace, indicator, from, to }: IndicatorScene,
  key: string,
  base: number,
  draw: (index: number, value: number) => void,
): void {
  const rowsPerColumn = Math.max(1, Math.floor(1 / (barSpace.bar * pixels.ratio)));
  const values = valuesOf(indicator.result, key, from, to);
  for (let start = 0; start < values.length; start += rowsPerColumn) {
    let furthest = -1;
    let reach = -1;
    for (let at = start; at < Math.min(values.length, start + rowsPerColumn); at++) {
      const distance = Math.abs(values[at]! - base);
      if (!(distance > reach) || distance === Number.POSITIVE_INFINITY) continue;
      reach = distance;
      furthest = at;
    }
    if (furthest >= 0) draw(from + furthest, values[furthest]!);
  }
}

function drawBars(scene: IndicatorScene, prepared: PreparedFigure): void {
  const { ctx, store, toPixel, barSpace, yAxis, pixels } = scene;
  const { figure } = prepared;
  const base = figure.baseValue ?? yAxis.getRange().from;
  const baseY = toPixel(base);
  const width = Math.max(1, barSpace.halfGapBar * 2);
  let color = '';
  eachVisible(scene, figure.key, base, (index, value) => {
    const styles = stylesAt(scene, prepared, index);
    const x = store.dataIndexToCoordinate(index);
    const valueY = toPixel(value);
    const height = value === base ? 0 : Math.max(1, Math.abs(valueY - baseY));
    const box = { x: x - width / 2, y: Math.min(valueY, baseY), width, height };
    const own = attrsAt(scene, prepared, index);
    if (own || (styles.style !== undefined && styles.style !== 'fill')) {
      createFigure({ name: 'rect', attrs: { ...box, ...own }, styles })?.draw(ctx);
      color = '';
      return;
    }
    if (styles.color && styles.color !== color) {
      color = styles.color;
      ctx.fillStyle = color;
    }
    // On whole pixels: thousands of bars side by side must not shimmer.
    const left = pixels.x(box.x);
    const top = pixels.y(box.y);
    if (height > 0)
      ctx.fillRect(left, top, pixels.size(width), Math.max(pixels.size(1), pixels.y(box.y + height) - top));
  });
}

function drawMarks(scene: IndicatorScene, prepared: PreparedFigure, name: 'circle' | 'text'): void {
  const { ctx, store, toPixel, barSpace } = scene;
  eachVisible(scene, prepared.figure.key, 0, (index, value) => {
    const place = { x: store.dataIndexToCoordinate(index), y: toPixel(value) };
    const shape =
      name === 'circle'
        ? { r: Math.max(1, barSpace.halfGapBar / 2) }
        : { text: String(value), align: 'center', baseline: 'middle' };
    const attrs = { ...place, ...shape, ...attrsAt(scene, prepared, index) };
    createFigure({ name, attrs, styles: stylesAt(scene, prepared, index) })?.draw(ctx);
  });
}

type Polyline = { coordinates: Coordinate[]; styles: IndicatorFigureStyle };

const isSameStyle = (a: IndicatorFigureStyle, b: IndicatorFigureStyle) =>
  a === b ||
  (['style', 'color', 'size', 'smooth'].every((key) => a[key] === b[key]) &&
    String(a.dashedValue) === String(b.dashedValue));

/** A missing value breaks a line, a change of its style begins another from the same point. */
function drawLine(scene: IndicatorScene, prepared: PreparedFigure): void {
  const { ctx, indicator, from, to } = scene;
  const { key } = prepared.figure;
  const hasValue = (index: number) => isNumber(indicator.result[index]?.[key]);
  let line: Polyline | null = null;
  const finish = () => {
    if (line)
      createFigure({ name: 'line', attrs: { coordinates: line.coordinates }, styles: line.styles })?.draw(
        ctx,
      );
    line = null;
  };
  for (let index = from; index < to; index++) {
    if (!hasValue(index) || !hasValue(index + 1)) {
      finish();
      continue;
    }
    const styles = stylesAt(scene, prepared, index);
    const own = attrsAt(scene, prepared, index)?.coordinates as Coordinate[] | undefined;
    const segment = own ?? [pointAt(scene, key, index), pointAt(scene, key, index + 1)];
    const [start, ...rest] = segment;
    const end: Coordinate | undefined = line?.coordinates.at(-1);
    if (!start) continue;
    if (line && end && end.x === start.x && end.y === start.y && isSameStyle(line.styles, styles)) {
      line.coordinates.push(...rest);
    } else {
      finish();
      line = { coordinates: segment.slice(), styles };
    }
  }
  finish();
}

const pointAt = ({ store, indicator, toPixel }: IndicatorScene, key: string, index: number): Coordinate => ({
  x: store.dataIndexToCoordinate(index),
  y: toPixel(indicator.result[index]![key]!),
});

/**
 * A line of one look through all values. Where many rows share a column of pixels, it goes through the lowest and
 * the highest of them.
 */
function drawPlainLine(scene: IndicatorScene, { figure: { key }, styles }: PreparedFigure): void {
  const { ctx, store, toPixel, barSpace, pixels, indicator, from, to } = scene;
  const rowsPerColumn = Math.max(1, Math.floor(1 / (barSpace.bar * pixels.ratio)));
  // It goes on to the bar after the last.
  const values = valuesOf(indicator.result, key, from, to + 1);
  let points = 0;
  const finish = () => {
    if (points > 1) ctx.stroke();
    points = 0;
  };
  applyStroke(ctx, styles as Partial<LineStyle>);
  for (let start = 0; start < values.length; start += rowsPerColumn) {
    const [low, high] = outermost(values, start, Math.min(values.length, start + rowsPerColumn));
    if (low > high) {
      finish();
      continue;
    }
    if (points === 0) ctx.beginPath();
    const x = store.dataIndexToCoordinate(from + start);
    if (points++ === 0) ctx.moveTo(x, toPixel(low));
    else ctx.lineTo(x, toPixel(low));
    if (high === low) continue;
    ctx.lineTo(x, toPixel(high));
    points++;
  }
  finish();
}

/** Lines lie over the other figures. */
export function drawIndicatorFigures(scene: IndicatorScene, figures: readonly PreparedFigure[]): void {
  for (const prepared of figures) {
    const { type } = prepared.figure;
    if (type === 'bar' || type === 'rect') drawBars(scene, prepared);
    else if (type === 'circle' || type === 'text') drawMarks(scene, prepared, type);
  }
  for (const prepared of figures) {
    const { type, styles, attrs } = prepared.figure;
    if (type !== 'line') continue;
    if (styles || attrs || prepared.styles.smooth) drawLine(scene, prepared);
    else drawPlainLine(scene, prepared);
  }
}
