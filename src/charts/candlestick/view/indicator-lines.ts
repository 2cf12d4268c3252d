/*
 * Draws indicator lines in two ways. The general one goes segment by segment, asks for style and
 * shape at each bar and joins segments while these agree. The plain one sets a single style and
 * thins out rows that fall on the same column of pixels, so its work on the canvas is bound by the
 * width and not by the number of rows.
 */
import { isFiniteNumber } from '@/shared-core/format/numbers';
import type { Coordinate } from '../bar';
import type { IndicatorFigureStyle } from '../contract';
import { createFigure } from '../figures/registry';
import { applyStroke } from '../figures/stroke';
import { outermost, valuesOf } from '../indicators/columns';
import { type PreparedFigure, stylesAt } from '../indicators/indicator-figures';
import type { LineStyle } from '../styles/style-types';
import { attrsAt, type IndicatorScene } from './indicator-scene';

type Polyline = { coordinates: Coordinate[]; styles: IndicatorFigureStyle };

/**
 * Dashes are compared as text because equal lists may be different arrays: [2, 2] and another [2,
 * 2] both read "2,2".
 */
const isSameStyle = (a: IndicatorFigureStyle, b: IndicatorFigureStyle) =>
  a === b ||
  (['style', 'color', 'size', 'smooth'].every((key) => a[key] === b[key]) &&
    String(a.dashedValue) === String(b.dashedValue));

/** A missing value breaks a line, a change of its style begins another from the same point. */
export function drawLine(scene: IndicatorScene, prepared: PreparedFigure): void {
  const { ctx, indicator, from, to } = scene;
  const { key } = prepared.figure;
  const hasValue = (index: number) => isFiniteNumber(indicator.result[index]?.[key]);
  let line: Polyline | null = null;
  const finish = () => {
    if (line)
      createFigure({ name: 'line', attrs: { coordinates: line.coordinates }, styles: line.styles })?.draw(
        ctx,
      );
    line = null;
  };
  for (let index = from; index < to; index++) {
    // A segment runs from this bar to the next and needs a value at both, so a lone value between
    // two gaps draws nothing.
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
    // Joined only where the last point is exactly the new start; a figure with coordinates of its
    // own may begin elsewhere.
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
export function drawPlainLine(scene: IndicatorScene, { figure: { key }, styles }: PreparedFigure): void {
  const { ctx, store, toPixel, barSpace, pixels, indicator, from, to } = scene;
  // Bars 0.25 wide at a pixel ratio of 1 give 4 rows to a column; bars 10 wide give 0, raised to 1
  // so that the loop moves on.
  const rowsPerColumn = Math.max(1, Math.floor(1 / (barSpace.bar * pixels.ratio)));
  // It goes on to the bar after the last.
  const values = valuesOf(indicator.result, key, from, to + 1);
  let points = 0;
  const finish = () => {
    // A single point makes no line, so a path is stroked only from two points on.
    if (points > 1) ctx.stroke();
    points = 0;
  };
  applyStroke(ctx, styles as Partial<LineStyle>);
  for (let start = 0; start < values.length; start += rowsPerColumn) {
    const [low, high] = outermost(values, start, Math.min(values.length, start + rowsPerColumn));
    // Low above high is how a column without values shows itself, and it breaks the line.
    if (low > high) {
      finish();
      continue;
    }
    if (points === 0) ctx.beginPath();
    const x = store.dataIndexToCoordinate(from + start);
    if (points++ === 0) ctx.moveTo(x, toPixel(low));
    else ctx.lineTo(x, toPixel(low));
    // One value in the column, or several equal ones, needs no upright stroke.
    if (high === low) continue;
    ctx.lineTo(x, toPixel(high));
    points++;
  }
  finish();
}
