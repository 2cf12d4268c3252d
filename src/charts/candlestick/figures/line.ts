import { walkLinePath } from '@/charts/surface/curves';
import { distanceToSegment } from '@/charts/surface/hits';
import type { Coordinate } from '../bar';
import type { LineStyle } from '../styles/style-types';
import type { FigureTemplate } from './figure';
import { applyStroke } from './stroke';

/** How far beside a line the pointer still touches it. */
const REACH = 3;

export const line: FigureTemplate<{ coordinates: Coordinate[] }, LineStyle> = {
  name: 'line',
  checkEventOn: (at, { coordinates }, { size = 1 }) =>
    coordinates.some((end, index) => {
      const start = coordinates[index - 1];
      return start !== undefined && distanceToSegment(at, start, end) <= REACH + size / 2;
    }),
  draw: (ctx, { coordinates }, styles) => {
    if (coordinates.length < 2) return;
    applyStroke(ctx, styles);
    ctx.beginPath();
    walkLinePath(ctx, sharp(coordinates, styles.size ?? 1), styles.smooth ? 0.5 : 0);
    ctx.stroke();
  },
};

/** A level or upright line of odd width fills whole pixels only between two of them. */
function sharp(coordinates: Coordinate[], size: number): Coordinate[] {
  const [start, end] = coordinates;
  if (coordinates.length !== 2 || !start || !end || size % 2 !== 1) return coordinates;
  if (start.y === end.y) {
    const y = Math.floor(start.y) + 0.5;
    return [
      { x: start.x, y },
      { x: end.x, y },
    ];
  }
  if (start.x !== end.x) return coordinates;
  const x = Math.floor(start.x) + 0.5;
  return [
    { x, y: start.y },
    { x, y: end.y },
  ];
}
