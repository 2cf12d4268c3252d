import {
  type CellRect,
  clampIntoGrid,
  type GridBounds,
  isSameRect,
  overlaps,
  type PlacedRect,
  toPlaced,
} from './cells';
import { packResize, type RoomRect } from './pack-resize';

export interface MakeRoomPlan {
  readonly moving: PlacedRect;
  /** The others that have to change. */
  readonly blockers: readonly PlacedRect[];
}

interface ResizeFit {
  readonly rect: CellRect;
  readonly others: readonly RoomRect[];
}

/** A widget that is smaller than its least size, as stored layouts may hold one, keeps its size. */
const copyOf = (others: readonly RoomRect[]): readonly RoomRect[] =>
  others.map((other) => ({
    ...other,
    minW: Math.min(other.minW, other.w),
    minH: Math.min(other.minH, other.h),
  }));

/**
 * How the other widgets make room for a moving one that wants the desired place. With best effort it may end up
 * smaller than wished; without, it gets all or nothing.
 */
export function planMakeRoom(
  moving: RoomRect,
  desired: CellRect,
  others: readonly RoomRect[],
  bounds: GridBounds,
  { bestEffort = true }: { readonly bestEffort?: boolean } = {},
): MakeRoomPlan | null {
  if (bounds.column < 1 || bounds.row < 1 || desired.w < 1 || desired.h < 1) return null;
  const wanted = clampIntoGrid(desired, bounds);
  const covered = others.filter((other) => overlaps(other, wanted));
  if (covered.some(({ locked }) => locked)) return null;
  if (covered.length === 0) return { moving: toPlaced(moving.id, wanted), blockers: [] };

  const fit = fitResizeDesired(moving, wanted, others, bounds);
  if (!bestEffort && (fit.rect.w < wanted.w || fit.rect.h < wanted.h)) return null;
  if (fit.rect.w < leastOf(moving).w || fit.rect.h < leastOf(moving).h) return null;
  if (fit.others.some((other) => overlaps(other, fit.rect))) return null;
  const blockers = fit.others.filter((other, index) => !isSameRect(other, others[index] ?? other));
  return { moving: toPlaced(moving.id, fit.rect), blockers: blockers.map((rect) => toPlaced(rect.id, rect)) };
}

const leastOf = ({ minW, minH }: RoomRect) => ({ w: Math.max(1, minW || 1), h: Math.max(1, minH || 1) });

/**
 * The largest size that fits, up to the desired one. The edge that the user drags moves, the opposite one stays:
 * the right edge while the left one is dragged, the lower edge while the upper one is.
 */
export function fitResizeDesired(
  moving: RoomRect,
  desired: CellRect,
  others: readonly RoomRect[],
  bounds: GridBounds,
): ResizeFit {
  const least = leastOf(moving);
  const target = { w: Math.max(least.w, desired.w), h: Math.max(least.h, desired.h) };
  const present = { w: Math.max(least.w, moving.w), h: Math.max(least.h, moving.h) };
  const right = desired.x + desired.w;
  const bottom = desired.y + desired.h;

  const attempt = (w: number, h: number): ResizeFit | null => {
    const x = desired.x === moving.x ? desired.x : right - w;
    const y = desired.y === moving.y ? desired.y : bottom - h;
    const rect = clampIntoGrid({ x, y, w, h }, bounds);
    const packed = copyOf(others);
    const isFree = !packed.some((other) => overlaps(other, rect)) || packResize(moving, rect, packed, bounds);
    return isFree ? { rect, others: packed } : null;
  };

  const whole = attempt(target.w, target.h);
  if (whole) return whole;
  const { x, y, w, h } = moving;
  const start = attempt(moving.w, moving.h) ?? { rect: { x, y, w, h }, others: copyOf(others) };
  const height = Math.min(target.h, present.h);
  const wide = searchLargest(least.w, target.w, (width) => attempt(width, height)) ?? start;
  return searchLargest(least.h, target.h, (size) => attempt(wide.rect.w, size)) ?? wide;
}

/** The result for the largest size that has one, as long as every smaller size has one, too. */
function searchLargest(low: number, high: number, attempt: (size: number) => ResizeFit | null) {
  let best: ResizeFit | null = null;
  let from = low;
  let to = high;
  while (from <= to) {
    const middle = Math.floor((from + to) / 2);
    const fit = attempt(middle);
    if (fit) {
      best = fit;
      from = middle + 1;
    } else {
      to = middle - 1;
    }
  }
  return best;
}
