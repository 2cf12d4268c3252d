import type { FillStyle } from '../styles/style-types';
import type { FigureTemplate } from './figure';
import { paint } from './fill';

type CircleAttrs = { x: number; y: number; r: number };

export const circle: FigureTemplate<CircleAttrs, FillStyle> = {
  name: 'circle',
  checkEventOn: (at, { x, y, r }) => Math.hypot(at.x - x, at.y - y) <= r,
  draw: (ctx, { x, y, r }, styles) => {
    ctx.beginPath();
    ctx.arc(x, y, r, 0, Math.PI * 2);
    paint(ctx, styles);
  },
};
