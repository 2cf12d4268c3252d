import { ACROSS, type Axis, type CellRect, type GridBounds, isInside, overlaps, SIZE } from './cells';

/** A widget that may have to give way; packing changes it in place. */
export interface RoomRect {
  readonly id: string;
  x: number;
  y: number;
  w: number;
  h: number;
  minW: number;
  minH: number;
  /** Stays where it is, whatever wants its place. */
  locked?: boolean;
}

type Direction = 1 | -1;

const LEAST = { x: 'minW', y: 'minH' } as const;

const endOf = (rect: CellRect, axis: Axis) => rect[axis] + rect[SIZE[axis]];

/** How far a rectangle can slide before it meets another or the edge of the grid. */
export function freeGap(
  rect: RoomRect,
  axis: Axis,
  direction: Direction,
  obstacles: readonly RoomRect[],
  { column, row }: GridBounds,
): number {
  const across = ACROSS[axis];
  const start = rect[axis];
  const end = endOf(rect, axis);
  let gap = direction > 0 ? (axis === 'x' ? column : row) - end : start;
  for (const other of obstacles) {
    if (other.id === rect.id) continue;
    if (other[across] >= endOf(rect, across) || endOf(other, across) <= rect[across]) continue;
    const distance = direction > 0 ? other[axis] - end : start - endOf(other, axis);
    if (distance >= 0 && distance < gap) gap = distance;
  }
  return Math.max(0, gap);
}

/** Gives up cells on the side that faces the pusher, down to the least size. Returns how many. */
export function shrinkFacing(rect: RoomRect, axis: Axis, direction: Direction, amount: number): number {
  const size = SIZE[axis];
  const shrink = Math.max(0, Math.min(amount, rect[size] - rect[LEAST[axis]]));
  if (direction > 0) rect[axis] += shrink;
  rect[size] -= shrink;
  return shrink;
}

/** Clears `desired` by sliding and shrinking the others, in place. False when it can't be cleared. */
export function packResize(
  moving: CellRect,
  desired: CellRect,
  others: readonly RoomRect[],
  bounds: GridBounds,
): boolean {
  const isCleared =
    (endOf(desired, 'x') <= endOf(moving, 'x') || clearEdge(desired, others, 'x', 1, bounds)) &&
    (desired.x >= moving.x || clearEdge(desired, others, 'x', -1, bounds)) &&
    (endOf(desired, 'y') <= endOf(moving, 'y') || clearEdge(desired, others, 'y', 1, bounds)) &&
    (desired.y >= moving.y || clearEdge(desired, others, 'y', -1, bounds));
  return isCleared && separate(others, bounds) && isSound(desired, others, bounds);
}

function clearEdge(
  desired: CellRect,
  others: readonly RoomRect[],
  axis: Axis,
  direction: Direction,
  bounds: GridBounds,
): boolean {
  const victims = others.filter((other) => overlaps(other, desired));
  victims.sort((one, other) => direction * (one[axis] - other[axis]));
  for (const victim of victims) {
    let left = direction > 0 ? endOf(desired, axis) - victim[axis] : endOf(victim, axis) - desired[axis];
    if (left <= 0) continue;
    const slide = Math.min(left, freeGap(victim, axis, direction, others, bounds));
    victim[axis] += direction * slide;
    left -= slide;
    if (left > shrinkFacing(victim, axis, direction, left)) return false;
  }
  return true;
}

/** Resolves overlaps among the others, as a damaged layout may hold: rightwards first, then downwards. */
function separate(others: readonly RoomRect[], bounds: GridBounds): boolean {
  for (let pass = 0; pass <= others.length + 2; pass += 1) {
    let isClean = true;
    for (const [index, one] of others.entries()) {
      for (let next = index + 1; next < others.length; next += 1) {
        const other = others[next];
        if (!other || !overlaps(one, other)) continue;
        isClean = false;
        part(one, other, 'x', others, bounds);
        if (overlaps(one, other)) part(one, other, 'y', others, bounds);
      }
    }
    if (isClean) return true;
  }
  return false;
}

function part(
  one: RoomRect,
  other: RoomRect,
  axis: Axis,
  all: readonly RoomRect[],
  bounds: GridBounds,
): void {
  const [first, second] = one[axis] <= other[axis] ? [one, other] : [other, one];
  let overlap = endOf(first, axis) - second[axis];
  const slide = Math.min(overlap, freeGap(second, axis, 1, all, bounds));
  second[axis] += slide;
  overlap -= slide;
  overlap -= shrinkFacing(second, axis, 1, overlap);
  shrinkFacing(first, axis, -1, overlap);
}

const isSound = (desired: CellRect, others: readonly RoomRect[], bounds: GridBounds) =>
  others.every(
    (other) =>
      !overlaps(other, desired) && other.w >= other.minW && other.h >= other.minH && isInside(other, bounds),
  );
