import { WORKSPACE_GRID } from '../../../../ground/desk/tabs/workspace-tab';
import { type CellRect, isSameRect, overlaps, type Size, toPlaced } from './cells';
import { freeGap, packResize, type RoomRect } from './pack-resize';
import { type Candidate, leastHeight, leastWidth, type PlanningWidget } from './placement-types';

const { column, row } = WORKSPACE_GRID;

/** What it costs to touch a widget at all: rather one moves far than two a little. */
const CHANGE_COST = 10;

/** Room made by sliding and shrinking whatever covers a spot: of all spots the one that asks the least. */
export function pushAside(widgets: readonly PlanningWidget[], { w, h }: Size): Candidate | null {
  const rects = widgets.map(toRoomRect);
  let best: Candidate | null = null;
  // Hundreds of spots are tried on the thread that draws: most are ruled out beforehand, since all that covers a
  // spot has to leave to the right, and the others are tried in the same copies.
  const reach = rects.map(
    (rect) => rect.x + rect.w + freeGap(rect, 'x', 1, rects, WORKSPACE_GRID) - rect.minW,
  );
  const packed = widgets.map(toRoomRect);
  for (let y = 0; y + h <= row; y += 1) {
    for (let x = 0; x + w <= column; x += 1) {
      const rect = { x, y, w, h };
      let isCovered = false;
      const isHopeless = rects.some((other, index) => {
        if (!overlaps(other, rect)) return false;
        isCovered = true;
        return x + w > (reach[index] ?? 0);
      });
      if (!isCovered || isHopeless) continue;
      for (const [index, other] of rects.entries()) Object.assign(packed[index] as RoomRect, other);
      if (!packResize({ x, y, w: 0, h: 0 }, rect, packed, WORKSPACE_GRID)) continue;
      const cost = packed.reduce((sum, other, index) => sum + changeCost(rects[index] ?? other, other), 0);
      if (best && best.cost <= cost) continue;
      const changed = packed.filter((other, index) => !isSameRect(other, rects[index] ?? other));
      best = { rect, cost, resized: changed.map((other) => toPlaced(other.id, other)) };
    }
  }
  return best;
}

const toRoomRect = ({ id, layout }: PlanningWidget): RoomRect => ({
  id,
  x: layout.x,
  y: layout.y,
  w: layout.w,
  h: layout.h,
  minW: Math.min(leastWidth(layout), layout.w),
  minH: Math.min(leastHeight(layout), layout.h),
});

function changeCost(before: CellRect, after: CellRect): number {
  if (isSameRect(before, after)) return 0;
  const move = Math.abs(after.x - before.x) + Math.abs(after.y - before.y);
  const shrink = Math.abs(after.w - before.w) + Math.abs(after.h - before.h);
  return move + 2 * shrink + CHANGE_COST;
}
