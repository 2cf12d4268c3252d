import { isWidgetGroup, toMergedMembers } from '../../../ground/desk/tabs/widget-members';
import type { WidgetGroup, WorkspaceItem } from '../../../ground/desk/tabs/workspace-tab';
import { type MergePlan, planWidgetMerge } from './placement/merge-plan';
import { getMemberMinimum, getWidgetMinimum } from './placement/widget-size';

/** The frame that would result if the dragged widget were dropped now. */
export interface MergePreview {
  readonly targetId: string;
  readonly group: WidgetGroup;
}

/** The place of the group that two items of the tab would make. */
export function planMerge(items: readonly WorkspaceItem[], targetId: string, sourceId: string): MergePlan {
  const target = items.find(({ id }) => id === targetId);
  const source = items.find(({ id }) => id === sourceId);
  if (!target || !source || isWidgetGroup(source)) return { ok: false, reason: 'invalid_target' };
  return planWidgetMerge(items, targetId, sourceId, getWidgetMinimum(target), getMemberMinimum(source.type));
}

/** The frame as it would be, to be shown on the target. */
export function previewMerge(
  items: readonly WorkspaceItem[],
  targetId: string,
  sourceId: string,
): MergePreview | null {
  const plan = planMerge(items, targetId, sourceId);
  const target = items.find(({ id }) => id === targetId);
  const source = items.find(({ id }) => id === sourceId);
  if (!plan.ok || !target || !source || isWidgetGroup(source)) return null;
  const group: WidgetGroup = {
    id: `merge-preview-${targetId}-${sourceId}`,
    kind: 'group',
    layout: plan.groupLayout,
    activeWidgetId: targetId,
    members: toMergedMembers(target, source),
  };
  return { targetId, group };
}
