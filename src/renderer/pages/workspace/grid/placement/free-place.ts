import type { Cell, CellRect, Size } from './cells';
import { findEmptyLayout, type Occupancy } from './occupancy';

const areaOf = ({ w, h }: Size) => w * h;

/**
 * The largest size that is free somewhere, given the sizes by falling area. Of places with the same area the
 * uppermost wins, then the leftmost.
 */
export function findLargestPlace(
  taken: Occupancy,
  sizes: readonly Size[],
  desiredCell?: Cell,
): CellRect | null {
  let best: CellRect | null = null;
  for (const size of sizes) {
    if (best && areaOf(size) < areaOf(best)) break;
    const place = findEmptyLayout(taken, size, desiredCell);
    if (place && (!best || place.y < best.y || (place.y === best.y && place.x < best.x))) best = place;
  }
  return best;
}
