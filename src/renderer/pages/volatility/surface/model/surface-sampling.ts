import { clamp } from '@/shared-core/format/numbers';
import type { SmoothVolGrid } from './smooth-grid';
import type { SurfaceDataset } from './surface-dataset';

/** The pair of neighbours on an ascending axis around a value, and how far it lies between them, from 0 to 1. */
function findSegment(axis: readonly number[], value: number): { lower: number; fraction: number } {
  let [lower, upper] = [0, axis.length - 1];
  while (upper - lower > 1) {
    const middle = (lower + upper) >> 1;
    if (axis[middle]! <= value) lower = middle;
    else upper = middle;
  }
  const [from, to] = [axis[lower]!, axis[lower + 1]!];
  return { lower, fraction: clamp((value - from) / (to - from), 0, 1) };
}

/** The volatility on the drawn surface, which is flat within each half of a cell. */
export function sampleSmoothVol(grid: SmoothVolGrid, strike: number, days: number): number {
  const { lower: column, fraction: u } = findSegment(grid.strikes, strike);
  const { lower: row, fraction: v } = findSegment(grid.days, days);
  const at = (down: number, right: number) =>
    grid.vols[(row + down) * grid.columnCount + column + right] ?? 0;
  return u + v <= 1
    ? (1 - u - v) * at(0, 0) + u * at(0, 1) + v * at(1, 0)
    : (1 - v) * at(0, 1) + (u + v - 1) * at(1, 1) + (1 - u) * at(1, 0);
}

/** Appends the place in the scene of a point on the surface, raised by `lift`. */
export function appendSurfacePoint(
  target: number[],
  { mappings }: SurfaceDataset,
  grid: SmoothVolGrid,
  strike: number,
  days: number,
  lift = 0,
): void {
  const vol = sampleSmoothVol(grid, strike, days);
  target.push(mappings.strikeToX(strike), mappings.volToY(vol) + lift, mappings.daysToZ(days));
}

/** An ascending list with one value more, each value once. */
export function mergeSortedUnique(values: readonly number[], extra: number): number[] {
  const place = values.findIndex((value) => value >= extra);
  const merged = Number.isFinite(extra)
    ? values.toSpliced(place < 0 ? values.length : place, 0, extra)
    : values;
  return merged.filter((value, index) => value !== merged[index - 1]);
}
