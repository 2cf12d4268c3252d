import { isWidgetGroup } from '../../../../ground/desk/tabs/widget-members';
import type { WidgetLayout, WorkspaceItem } from '../../../../ground/desk/tabs/workspace-tab';
import type { Cell, CellRect } from './cells';
import type { NewWidget, PlacementPlan, PlacementResult, PlanningWidget } from './placement-types';
import { planWidgetPlacement } from './plan-placement';
import { planWidgetPlacementAt } from './plan-placement-at';
import { getMemberMinimum, toPlanningWidget } from './widget-size';

interface Parts {
  readonly member: NewWidget;
  /** What stays in the group's place, and all others. */
  readonly rest: PlanningWidget;
  readonly widgets: readonly PlanningWidget[];
}

/** Null unless the group is there and has another member, too. */
function takeApart(items: readonly WorkspaceItem[], groupId: string, memberId: string): Parts | null {
  const group = items.find(({ id }) => id === groupId);
  if (!group || !isWidgetGroup(group)) return null;
  const member = group.members.find(({ id }) => id === memberId);
  if (!member || group.members.length < 2) return null;
  const { x, y, w, h } = group.layout;
  const least = getMemberMinimum(member.type);
  const rest = { id: groupId, layout: { x, y, w, h, minW: w, minH: h } };
  return {
    member: { id: memberId, layout: { w, h, minW: Math.min(least.w, w), minH: Math.min(least.h, h) } },
    rest,
    widgets: items.map((item) => (item === group ? rest : toPlanningWidget(item))),
  };
}

const sparing = ({ id }: PlanningWidget, result: PlacementResult): PlacementPlan | null =>
  result.ok && !result.plan.resizedLayouts.some((place) => place.id === id) ? result.plan : null;

/** Where a member goes that leaves its group; null without room. What stays in the group's place never changes. */
export function planSplit(
  items: readonly WorkspaceItem[],
  groupId: string,
  memberId: string,
  /** Held there by the pointer. */
  cell?: Cell,
): PlacementPlan | null {
  const parts = takeApart(items, groupId, memberId);
  if (!parts) return null;
  const { member, rest, widgets } = parts;
  return sparing(
    rest,
    cell ? planWidgetPlacementAt(widgets, member, cell, groupId) : planWidgetPlacement(widgets, member),
  );
}

/** The layout with which the member stands on its own. */
export function toSplitLayout({ x, y, w, h }: CellRect, type: string): WidgetLayout {
  const least = getMemberMinimum(type);
  return { x, y, w, h, minW: least.w, minH: least.h };
}
