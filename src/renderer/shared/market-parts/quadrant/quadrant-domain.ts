import { median, oom } from './symmetric-log';

/** The ends of both axes, and up to where each is nearly even. */
export interface QuadrantDomain {
  xMin: number;
  xMax: number;
  yMin: number;
  yMax: number;
  xL: number;
  yL: number;
}

/** Half the range of an axis is never less. */
const MIN_PAD = 0.5;

function spread(values: readonly number[], room: number) {
  const sizes = values.map(Math.abs).filter((size) => size > 0);
  const largest = sizes.reduce((most, size) => Math.max(most, size), 0) || MIN_PAD;
  return { half: Math.max(room * largest, MIN_PAD), threshold: oom(median(sizes, 1)) };
}

/** Axes that reach `room` times as far as the furthest point. The origin stays in the middle, whatever the points. */
export function spanQuadrants(xs: readonly number[], ys: readonly number[], room: number): QuadrantDomain {
  const x = spread(xs, room);
  const y = spread(ys, room);
  return { xMin: -x.half, xMax: x.half, yMin: -y.half, yMax: y.half, xL: x.threshold, yL: y.threshold };
}
