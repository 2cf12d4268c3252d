import { WORKSPACE_GRID } from '../../../../ground/desk/tabs/workspace-tab';
import { type Cell, type CellRect, clampIntoGrid, type Size } from './cells';
import { findLargestPlace } from './free-place';
import { isFree, type Occupancy, occupy } from './occupancy';
import {
  leastHeight,
  leastWidth,
  type NewWidget,
  type PlacementResult,
  type PlanningWidget,
} from './placement-types';
import { placed, planWidgetPlacement } from './plan-placement';
import { getSizedWidgets } from './sized-variants';

/** Where a widget goes that is held over a cell: as near to it as it can. `lockedId` names one that must not change. */
export function planWidgetPlacementAt(
  widgets: readonly PlanningWidget[],
  widget: NewWidget,
  desiredCell: Cell,
  lockedId: string,
): PlacementResult {
  const taken = occupy(widgets.map(({ layout }) => layout));
  const { w, h } = widget.layout;
  const footprint = clampIntoGrid({ ...desiredCell, w, h }, WORKSPACE_GRID);
  if (isFree(taken, footprint)) return placed(widget, footprint);

  const grown = growWithin(taken, footprint);
  if (grown && grown.w >= leastWidth(widget.layout) && grown.h >= leastHeight(widget.layout)) {
    return placed(widget, grown);
  }
  const sizes = getSizedWidgets(widget);
  for (const cell of cellsByDistance(footprint)) {
    const place = findLargestPlace(taken, sizes, cell);
    if (place) return placed(widget, place);
  }
  const elsewhere = planWidgetPlacement(widgets, widget);
  const touchesLocked = elsewhere.ok && elsewhere.plan.resizedLayouts.some(({ id }) => id === lockedId);
  return touchesLocked ? { ok: false, reason: 'no_space' } : elsewhere;
}

/** The largest free rectangle that grows from a free cell of the footprint. */
function growWithin(taken: Occupancy, footprint: CellRect): CellRect | null {
  let best: CellRect | null = null;
  for (let y = footprint.y; y < footprint.y + footprint.h; y += 1) {
    for (let x = footprint.x; x < footprint.x + footprint.w; x += 1) {
      if (!isFree(taken, { x, y, w: 1, h: 1 })) continue;
      const grown = growRect({ x, y }, taken, footprint);
      if (!best || grown.w * grown.h > best.w * best.h) best = grown;
    }
  }
  return best;
}

/** Grows a single cell by strips on all sides in turn, up to the largest size. */
export function growRect(seed: Cell, taken: Occupancy, largest: Size): CellRect {
  let { x, y } = seed;
  let w = 1;
  let h = 1;
  for (let before = 0; before < w * h; ) {
    before = w * h;
    if (w < largest.w && isFree(taken, { x: x + w, y, w: 1, h })) w += 1;
    if (w < largest.w && isFree(taken, { x: x - 1, y, w: 1, h })) [x, w] = [x - 1, w + 1];
    if (h < largest.h && isFree(taken, { x, y: y + h, w, h: 1 })) h += 1;
    if (h < largest.h && isFree(taken, { x, y: y - 1, w, h: 1 })) [y, h] = [y - 1, h + 1];
  }
  return { x, y, w, h };
}

/** All other cells of the grid, the nearest first. */
export function cellsByDistance(anchor: Cell): readonly Cell[] {
  const { column, row } = WORKSPACE_GRID;
  const distance = ({ x, y }: Cell) => (x - anchor.x) ** 2 + (y - anchor.y) ** 2;
  return Array.from({ length: column * row }, (_, index) => ({
    x: index % column,
    y: Math.floor(index / column),
  }))
    .filter((cell) => distance(cell) > 0)
    .sort((one, other) => distance(one) - distance(other) || one.y - other.y || one.x - other.x);
}
