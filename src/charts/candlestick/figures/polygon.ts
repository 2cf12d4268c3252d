import { isInsidePolygon } from '@/charts/surface/hits';
import type { Coordinate } from '../bar';
import type { FillStyle } from '../styles/style-types';
import type { FigureTemplate } from './figure';
import { paint } from './fill';

export const polygon: FigureTemplate<{ coordinates: Coordinate[] }, FillStyle> = {
  name: 'polygon',
  checkEventOn: (at, { coordinates }) => isInsidePolygon(at, coordinates),
  draw: (ctx, { coordinates }, styles) => {
    ctx.beginPath();
    for (const { x, y } of coordinates) ctx.lineTo(x, y);
    ctx.closePath();
    paint(ctx, styles);
  },
};
