import { type CellRect, overlaps } from './cells';

/** How many cells two rectangles share. */
export function getCellOverlap(one: CellRect, other: CellRect): number {
  if (!overlaps(one, other)) return 0;
  const w = Math.min(one.x + one.w, other.x + other.w) - Math.max(one.x, other.x);
  const h = Math.min(one.y + one.h, other.y + other.h) - Math.max(one.y, other.y);
  return w * h;
}
