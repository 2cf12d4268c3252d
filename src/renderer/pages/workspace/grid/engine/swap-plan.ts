import {
  type CellRect,
  type GridBounds,
  isInside,
  overlaps,
  type PlacedRect,
  toPlaced,
} from '../placement/cells';

/** Where two widgets go that change places: the dragged one and the one that it covers. */
export type SwapPlan = readonly [PlacedRect, PlacedRect];

type Swappable = PlacedRect & { readonly locked?: boolean };

/** Widgets that touch change places and stay packed: whatever their sizes, they fill the same area as before. */
export function planNeighborSwap(
  a: Swappable,
  b: Swappable,
  others: readonly PlacedRect[],
  bounds: GridBounds,
): SwapPlan | null {
  if (a.locked || b.locked || !sharesBorder(a, b)) return null;
  const [left, right] = a.x <= b.x ? [a, b] : [b, a];
  const [upper, lower] = a.y <= b.y ? [a, b] : [b, a];
  const plans = [
    a.w === b.w && a.h === b.h && (a.x === b.x || a.y === b.y) && doSwap(a, b),
    a.w === b.w && a.x === b.x && doSwap(upper, lower),
    a.h === b.h && a.y === b.y && doSwap(left, right),
    left.x + left.w === right.x && pair(moved(left, { x: left.x + right.w }), moved(right, { x: left.x })),
    upper.y + upper.h === lower.y &&
      pair(moved(upper, { y: upper.y + lower.h }), moved(lower, { y: upper.y })),
  ];
  return plans.find((plan): plan is SwapPlan => plan !== false && isValid(plan, others, bounds)) ?? null;
}

/** Each takes the other's corner, if it fits there. */
export function planRemoteSwap(
  a: Swappable,
  b: Swappable,
  others: readonly PlacedRect[],
  bounds: GridBounds,
): SwapPlan | null {
  if (a.locked || b.locked || (a.x === b.x && a.y === b.y)) return null;
  const plan = pair(moved(a, { x: b.x, y: b.y }), moved(b, { x: a.x, y: a.y }));
  return isValid(plan, others, bounds) ? plan : null;
}

const pair = (one: PlacedRect, other: PlacedRect): SwapPlan => [one, other];

const moved = (rect: PlacedRect, place: Partial<CellRect>) => toPlaced(rect.id, { ...rect, ...place });

/** The second moves to where the first stood, and the first goes right behind it. */
function doSwap(first: PlacedRect, second: PlacedRect): SwapPlan {
  const { x, y } = first;
  const behind =
    first.h !== second.h
      ? { x: second.x, y: y + second.h }
      : first.w !== second.w
        ? { x: x + second.w, y: second.y }
        : { x: second.x, y: second.y };
  return [moved(first, behind), moved(second, { x, y })];
}

function sharesBorder(a: CellRect, b: CellRect): boolean {
  const reachedBy = (one: CellRect, other: CellRect) =>
    overlaps({ ...one, w: one.w + 1 }, other) || overlaps({ ...one, h: one.h + 1 }, other);
  return !overlaps(a, b) && (reachedBy(a, b) || reachedBy(b, a));
}

function isValid([one, two]: SwapPlan, others: readonly PlacedRect[], bounds: GridBounds): boolean {
  if (!isInside(one, bounds) || !isInside(two, bounds) || overlaps(one, two)) return false;
  return !others.some((other) => overlaps(one, other) || overlaps(two, other));
}
