import { iconPath } from '@/charts/surface/icon-path';
import type { FigureTemplate } from './figure';
import { isOnRect } from './rect';

type PathAttrs = { path: string; x: number; y: number; width: number; height: number };
type PathStyle = { style: 'stroke' | 'fill'; lineWidth: number; color: string };

/** A small icon, from the text of its path. A text that is no path draws nothing. */
export function drawPath(
  ctx: CanvasRenderingContext2D,
  attrs: PathAttrs | PathAttrs[],
  { style = 'stroke', lineWidth = 1, color = 'currentColor' }: Partial<PathStyle>,
): void {
  ctx.lineWidth = lineWidth;
  ctx.setLineDash([]);
  if (style === 'fill') ctx.fillStyle = color;
  else ctx.strokeStyle = color;
  for (const { path: text, x, y } of Array.isArray(attrs) ? attrs : [attrs]) {
    const shape = iconPath(text);
    if (!shape) continue;
    ctx.save();
    ctx.translate(x, y);
    if (style === 'fill') ctx.fill(shape);
    else ctx.stroke(shape);
    ctx.restore();
  }
}

export const path: FigureTemplate<PathAttrs, PathStyle> = {
  name: 'path',
  checkEventOn: isOnRect,
  draw: drawPath,
};
