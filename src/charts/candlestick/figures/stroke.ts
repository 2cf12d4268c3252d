import type { LineStyle } from '../styles/style-types';

const SOLID: number[] = [];

/** Sets the pen; a line without a style is solid, one pixel wide and in the pen's present colour. */
export function applyStroke(
  ctx: CanvasRenderingContext2D,
  { color, size = 1, style, dashedValue, lineCap = 'butt', lineJoin = 'miter' }: Partial<LineStyle>,
): void {
  ctx.lineWidth = size;
  if (color) ctx.strokeStyle = color;
  ctx.lineCap = lineCap;
  ctx.lineJoin = lineJoin;
  ctx.setLineDash(style === 'dashed' ? (dashedValue ?? [2, 2]) : SOLID);
}
