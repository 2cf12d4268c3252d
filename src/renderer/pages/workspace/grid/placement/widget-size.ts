import { findWidgetFacts } from '../../../../ground/desk/catalogue/widget-catalogue';
import { getWidgetMembers } from '../../../../ground/desk/tabs/widget-members';
import { WORKSPACE_GRID, type WorkspaceItem } from '../../../../ground/desk/tabs/workspace-tab';
import { clampIntoGrid, type Size } from './cells';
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

/**
 * An item for the planners, where it is shown. What is stored may come from a template of anybody's making: nothing
 * lies outside the grid, and an item below its least size isn't blown up over its neighbours.
 */
export function toPlanningWidget(item: WorkspaceItem): PlanningWidget {
  const { layout } = item;
  const least = getWidgetMinimum(item);
  const whole = {
    x: Math.round(layout.x),
    y: Math.round(layout.y),
    w: Math.max(1, Math.round(layout.w)),
    h: Math.max(1, Math.round(layout.h)),
  };
  const place = clampIntoGrid(whole, WORKSPACE_GRID);
  return {
    id: item.id,
    layout: { ...place, minW: Math.min(least.w, place.w), minH: Math.min(least.h, place.h) },
  };
}
