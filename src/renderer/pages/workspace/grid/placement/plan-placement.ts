import { WORKSPACE_GRID } from '../../../../ground/desk/tabs/workspace-tab';
import { type Cell, type CellRect, type PlacedRect, toPlaced } from './cells';
import { findLargestPlace } from './free-place';
import { findEmptyLayout, occupy } from './occupancy';
import {
  leastHeight,
  leastWidth,
  type NewWidget,
  type PlacementResult,
  type PlanningWidget,
} from './placement-types';
import { pushAside } from './push-aside';
import { shrinkNeighbours } from './shrink-neighbours';
import { shrinkOne } from './shrink-one';
import { getSizedWidgets } from './sized-variants';

export const placed = (
  { id }: NewWidget,
  rect: CellRect,
  resizedLayouts: readonly PlacedRect[] = [],
): PlacementResult => ({ ok: true, plan: { newLayout: toPlaced(id, rect), resizedLayouts } });

/**
 * Where a new widget goes: on free cells at its wanted size, else at the largest smaller size that is free.
 * Only then do others make room, and for the wanted size only when no smaller one will do.
 */
export function planWidgetPlacement(
  widgets: readonly PlanningWidget[],
  widget: NewWidget,
  desiredCell?: Cell,
): PlacementResult {
  const taken = occupy(widgets.map(({ layout }) => layout));
  const [, ...smaller] = getSizedWidgets(widget);
  const free =
    findEmptyLayout(taken, widget.layout, desiredCell) ?? findLargestPlace(taken, smaller, desiredCell);
  if (free) return placed(widget, free);

  const leastArea = widgets.reduce((sum, { layout }) => sum + leastWidth(layout) * leastHeight(layout), 0);
  for (const size of smaller.length > 0 ? smaller : getSizedWidgets(widget)) {
    if (leastArea + size.w * size.h > WORKSPACE_GRID.column * WORKSPACE_GRID.row) continue;
    const room =
      shrinkOne(widgets, size, desiredCell) ?? shrinkNeighbours(widgets, size) ?? pushAside(widgets, size);
    if (room) return placed(widget, room.rect, room.resized);
  }
  return { ok: false, reason: 'no_space' };
}
