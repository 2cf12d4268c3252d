import { findWidgetFacts } from '../catalogue/widget-catalogue';
import { getWidgetMembers } from '../tabs/widget-members';
import type { WorkspaceItem } from '../tabs/workspace-tab';
import type { Size } from './cells';
import type { PlanningWidget } from './placement-types';

/** The least size of a type; one that is not known can be as small as a cell. */
export const getMemberMinimum = (type: string): Size => findWidgetFacts(type)?.minSize ?? { w: 1, h: 1 };

/** The least size of a frame: none of the widgets in it may get too small. */
export function getWidgetMinimum(item: WorkspaceItem): Size {
  const sizes = getWidgetMembers(item).map(({ type }) => getMemberMinimum(type));
  return {
    w: Math.max(item.layout.minW ?? 1, ...sizes.map(({ w }) => w)),
    h: Math.max(item.layout.minH ?? 1, ...sizes.map(({ h }) => h)),
  };
}

/** An item for the planners. A stored layout may hold one below its least size: it isn't blown up on its own. */
export function toPlanningWidget(item: WorkspaceItem): PlanningWidget {
  const { x, y, w, h } = item.layout;
  const least = getWidgetMinimum(item);
  return { id: item.id, layout: { x, y, w, h, minW: Math.min(least.w, w), minH: Math.min(least.h, h) } };
}
