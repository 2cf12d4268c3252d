import { clamp } from '@/shared-core/format/numbers';
import type { Bar } from '../bar';
import type { CandleType } from '../styles/style-types';

/** All in device pixels. */
export type BarShape = {
  /** Left edge and width of the body; the wick stands in its middle. */
  left: number;
  width: number;
  /** Width of wicks and outlines. */
  pen: number;
  /** The four prices from the top down, whatever the data. */
  top: number;
  bodyTop: number;
  bodyBottom: number;
  bottom: number;
  open: number;
  close: number;
  /** The close lies above the open. */
  isRise: boolean;
  isFall: boolean;
};
export type BarPaint = { color: string; borderColor: string; wickColor: string };
export type BarPaintOf = (current: Bar, prev: Bar | undefined, next: Bar | undefined) => BarPaint;

type Fill = (color: string, x: number, y: number, width: number, height: number) => void;

export function drawBar(fill: Fill, type: CandleType, shape: BarShape, paint: BarPaint): void {
  if (type === 'ohlc') {
    drawOhlc(fill, shape, paint.color);
    return;
  }
  const isHollow =
    type === 'candle_stroke' ||
    (type === 'candle_up_stroke' && shape.isRise) ||
    (type === 'candle_down_stroke' && shape.isFall);
  const { left, width, pen, top, bodyTop, bodyBottom, bottom } = shape;
  const height = Math.max(pen, bodyBottom - bodyTop);
  const wick = left + ((width - pen) >> 1);
  if (bodyTop > top) fill(paint.wickColor, wick, top, pen, bodyTop - top);
  if (bottom > bodyTop + height)
    fill(paint.wickColor, wick, bodyTop + height, pen, bottom - bodyTop - height);
  const isFilled = !isHollow || width <= pen * 2 || height <= pen * 2;
  if (isFilled && (isHollow || paint.color === paint.borderColor)) {
    fill(paint.borderColor, left, bodyTop, width, height);
    return;
  }
  if (isFilled) fill(paint.color, left, bodyTop, width, height);
  fill(paint.borderColor, left, bodyTop, width, pen);
  fill(paint.borderColor, left, bodyTop + height - pen, width, pen);
  fill(paint.borderColor, left, bodyTop, pen, height);
  fill(paint.borderColor, left + width - pen, bodyTop, pen, height);
}

/** A stem with a tick to the left for the open and one to the right for the close. */
function drawOhlc(fill: Fill, { left, width, pen, top, bottom, open, close }: BarShape, color: string): void {
  let size = Math.min(Math.max(Math.round((width / pen) * 0.2), 1), 8);
  if (size > 2 && size % 2 === 1) size--;
  const thickness = size * pen;
  const stem = left + ((width - thickness) >> 1);
  const tickAt = (price: number) => clamp(price, top, bottom - thickness);
  fill(color, stem, top, thickness, Math.max(thickness, bottom - top));
  fill(color, left, tickAt(open), stem - left, thickness);
  fill(color, stem + thickness, tickAt(close), left + width - stem - thickness, thickness);
}
