/*
 * Turns a day's net exposure into the geometry of a small curve with coloured areas. The range of
 * the values sets the vertical scale, each value becomes a point, and the points are then cut into
 * runs of one sign, each with the line its area ends at. Pointing goes the other way, from a place
 * across the picture back to an index in the track.
 */
import type { NetGexTrackPoint } from '../structure/net-track';

/** In the units of the picture, which is stretched to its card. */
export const SPARK = { width: 240, height: 28, margin: 2 } as const;
const { width, height, margin } = SPARK;

const LEAST_SPAN = 1e-9;
/** So far an area reaches from its curve when the zero line is out of sight. */
const AREA_DEPTH = 4;

type Point = { x: number; y: number };
interface SparkRun {
  isDown: boolean;
  line: Point[];
  /** Where its area ends. */
  baseY: number;
}

export function sparkVerticalRange(track: readonly NetGexTrackPoint[]): { glo: number; ghi: number } {
  const values = track.map(({ v }) => v);
  const [lo, hi] = [Math.min(...values), Math.max(...values)];
  const isFlat = hi - lo <= LEAST_SPAN;
  // The 1e-6 gives a curve that is zero all day some height as well.
  const room = isFlat ? 0.06 * Math.max(Math.abs(lo), Math.abs(hi), 1e-6) : 0.1 * (hi - lo);
  return { glo: lo - room, ghi: hi + room };
}

/** Cuts the curve where its sign changes: at the zero line. */
export function sparkSignedRuns(
  points: readonly (Point & { v: number })[],
  zeroY: number,
): { isDown: boolean; line: Point[] }[] {
  const runs: { isDown: boolean; line: Point[] }[] = [];
  points.forEach(({ x, y, v }, index) => {
    const run = runs.at(-1);
    const before = points[index - 1];
    // Zero counts as up. The first point finds no run, so it opens one.
    if (run?.isDown === v < 0) {
      run.line.push({ x, y });
      return;
    }
    // Straight interpolation between two values of different sign, so the divisor can't be 0. Both
    // runs get this point and meet without a gap.
    const crossing = before && { x: before.x + ((x - before.x) * -before.v) / (v - before.v), y: zeroY };
    if (crossing) run?.line.push(crossing);
    runs.push({ isDown: v < 0, line: crossing ? [crossing, { x, y }] : [{ x, y }] });
  });
  return runs;
}

export interface SparkPicture {
  points: Point[];
  runs: SparkRun[];
}

export function drawSpark(track: readonly NetGexTrackPoint[]): SparkPicture {
  const { glo, ghi } = sparkVerticalRange(track);
  const span = Math.max(ghi - glo, LEAST_SPAN);
  const [top, bottom] = [margin, height - margin];
  const yOf = (v: number) => bottom - ((v - glo) / span) * (bottom - top);
  // Divides by the gaps between points, so it takes a track of at least two.
  const step = (width - 2 * margin) / (track.length - 1);
  const points = track.map(({ v }, index) => ({ x: margin + index * step, y: yOf(v), v }));
  const zeroY = yOf(0);
  const runs = sparkSignedRuns(points, zeroY).map((run) => {
    const ys = run.line.map(({ y }) => y);
    // With zero out of sight, the area still points towards it: up from a negative curve, down
    // from a positive one, but not past the margin. For a flat day at 5 the curve runs at y = 14
    // and the area ends at 18.
    const besideCurve = run.isDown
      ? Math.max(Math.min(...ys) - AREA_DEPTH, top)
      : Math.min(Math.max(...ys) + AREA_DEPTH, bottom);
    return { ...run, baseY: zeroY >= top && zeroY <= bottom ? zeroY : besideCurve };
  });
  return { points, runs };
}

export function sparkIndexAt(fraction: number, length: number): number {
  // The margins hold no points, so they are taken off before the fraction is turned into an index.
  // Places inside them land on the first or last point.
  const along = (fraction * width - margin) / (width - 2 * margin);
  return Math.min(length - 1, Math.max(0, Math.round(along * (length - 1))));
}
