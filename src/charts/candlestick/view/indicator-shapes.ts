/*
 * Draws the prepared figures of an indicator, choosing the way by their type. Bars, marks and
 * self-made shapes share one walk over the rows, which skips those that would fall on the same
 * pixels; lines go to their own module. Style and attributes are asked for only at rows that
 * survive the walk.
 */
import { createFigure } from '../figures/registry';
import { valuesOf } from '../indicators/columns';
import { type PreparedFigure, stylesAt } from '../indicators/indicator-figures';
import { drawLine, drawPlainLine } from './indicator-lines';
import { attrsAt, type IndicatorScene } from './indicator-scene';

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
    // Reach starts below 0 so that a value right on the base, at distance 0, still counts.
    let furthest = -1;
    let reach = -1;
    for (let at = start; at < Math.min(values.length, start + rowsPerColumn); at++) {
      const distance = Math.abs(values[at]! - base);
      // Written as a negation to drop NaN too, for which each comparison is false. Of equal
      // distances the first row stays.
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
  // Without a base of its own a bar stands on the lower end of the axis range.
  const base = figure.baseValue ?? yAxis.getRange().from;
  const baseY = toPixel(base);
  // The fill colour last set on the context, kept to spare setting it again for each bar.
  let color = '';
  eachVisible(scene, figure.key, base, (index, value) => {
    const styles = stylesAt(scene, prepared, index);
    const x = store.dataIndexToCoordinate(index);
    const valueY = toPixel(value);
    // A value off the base shows at least one pixel: 50.1 over a base of 50 may differ by 0.2
    // pixels and is drawn 1 high. Right on the base it is 0.
    const height = value === base ? 0 : Math.max(1, Math.abs(valueY - baseY));
    const own = attrsAt(scene, prepared, index);
    const width = Math.max(1, Number(own?.width ?? barSpace.halfGapBar * 2));
    const box = { x: x - width / 2, y: Math.min(valueY, baseY), width, height };
    // Own attributes or an outline need the general figure; plain filled bars take the quicker way
    // below.
    if (own || (styles.style !== undefined && styles.style !== 'fill')) {
      // Width comes last so that the lower limit of 1 holds against the figure's own value.
      createFigure({ name: 'rect', attrs: { ...box, ...own, width }, styles })?.draw(ctx);
      // The figure may have changed the context's fill, so the next plain bar must set its colour
      // again.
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
    // Height is the distance between the rounded edges, not a rounded height, so bars on one base
    // end on the same pixel row.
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
        ? { r: Math.max(1, barSpace.halfGapBar) }
        : { text: String(value), align: 'center', baseline: 'middle' };
    // The figure's own attributes come last and may replace place, radius or text.
    const attrs = { ...place, ...shape, ...attrsAt(scene, prepared, index) };
    createFigure({ name, attrs, styles: stylesAt(scene, prepared, index) })?.draw(ctx);
  });
}

/** Shapes that an indicator works out by itself; without attributes there is nothing to draw. */
function drawOwnShapes(scene: IndicatorScene, prepared: PreparedFigure, name: string): void {
  // The row needs a finite value under the figure's key even if the shape makes no use of it.
  eachVisible(scene, prepared.figure.key, 0, (index) => {
    const attrs = attrsAt(scene, prepared, index);
    if (attrs) createFigure({ name, attrs, styles: stylesAt(scene, prepared, index) })?.draw(scene.ctx);
  });
}

/** Lines lie over the other figures. */
export function drawIndicatorFigures(scene: IndicatorScene, figures: readonly PreparedFigure[]): void {
  for (const prepared of figures) {
    const { type } = prepared.figure;
    if (type === 'bar' || type === 'rect') drawBars(scene, prepared);
    else if (type === 'circle' || type === 'text') drawMarks(scene, prepared, type);
    else if (type && type !== 'line') drawOwnShapes(scene, prepared, type);
  }
  for (const prepared of figures) {
    const { type, styles, attrs } = prepared.figure;
    if (type !== 'line') continue;
    // Styles or attributes may differ from bar to bar, and smoothing needs the general figure;
    // only the rest can take the plain way.
    if (styles || attrs || prepared.styles.smooth) drawLine(scene, prepared);
    else drawPlainLine(scene, prepared);
  }
}
