import type { RectStyle } from '../styles/style-types';
import type { FigureTemplate } from './figure';
import { paint } from './fill';

export type RectAttrs = { x: number; y: number; width: number; height: number };

/** Thin shapes can still be hit. */
const REACH = 2;

export function isOnRect(at: { x: number; y: number }, { x, y, width, height }: RectAttrs): boolean {
  const reachX = width < REACH * 2 ? REACH : 0;
  const reachY = height < REACH * 2 ? REACH : 0;
  return (
    at.x >= x - reachX && at.x <= x + width + reachX && at.y >= y - reachY && at.y <= y + height + reachY
  );
}

export const rect: FigureTemplate<RectAttrs, RectStyle> = {
  name: 'rect',
  checkEventOn: isOnRect,
  draw: (ctx, { x, y, width, height }, styles) => {
    ctx.beginPath();
    // The outline lies within the rectangle, on whole pixels.
    const inset = styles.style && styles.style !== 'fill' ? (styles.borderSize ?? 1) / 2 : 0;
    const box = [
      x + inset,
      y + inset,
      Math.max(0, width - inset * 2),
      Math.max(0, height - inset * 2),
    ] as const;
    if (styles.borderRadius) ctx.roundRect(...box, styles.borderRadius);
    else ctx.rect(...box);
    paint(ctx, styles);
  },
};
