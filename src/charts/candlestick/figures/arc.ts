import type { LineStyle } from '../styles/style-types';
import type { FigureTemplate } from './figure';
import { applyStroke } from './stroke';

/** Angles in radians, clockwise from the right. */
type ArcAttrs = { x: number; y: number; r: number; startAngle: number; endAngle: number };

const TURN = Math.PI * 2;
const REACH = 3;

export const arc: FigureTemplate<ArcAttrs, LineStyle> = {
  name: 'arc',
  checkEventOn: (at, { x, y, r, startAngle, endAngle }) => {
    if (Math.abs(Math.hypot(at.x - x, at.y - y) - r) > REACH) return false;
    const along = (Math.atan2(at.y - y, at.x - x) - startAngle) % TURN;
    return (along + TURN) % TURN <= endAngle - startAngle;
  },
  draw: (ctx, { x, y, r, startAngle, endAngle }, styles) => {
    applyStroke(ctx, styles);
    ctx.beginPath();
    ctx.arc(x, y, r, startAngle, endAngle);
    ctx.stroke();
  },
};
