import { isWidgetGroup } from '../../../../ground/desk/tabs/widget-members';
import {
  type LayoutPatch,
  WORKSPACE_GRID,
  type WorkspaceItem,
} from '../../../../ground/desk/tabs/workspace-tab';
import type { PlacedRect, Size } from './cells';
import { planMakeRoom } from './make-room';
import { leastHeight, leastWidth } from './placement-types';

export type MergePlan =
  | {
      readonly ok: true;
      /** Place and least size of the group. */
      readonly groupLayout: Required<WorkspaceItem['layout']>;
      readonly resizedLayouts: readonly LayoutPatch[];
    }
  | { readonly ok: false; readonly reason: 'invalid_target' | 'no_space' };

export const toLayoutPatch = ({ id, x, y, w, h }: PlacedRect): LayoutPatch => ({ i: id, x, y, w, h });

/** The place of the group that results when one widget joins another: large enough for both. */
export function planWidgetMerge(
  widgets: readonly WorkspaceItem[],
  targetId: string,
  sourceId: string,
  targetMinimum: Size,
  sourceMinimum: Size,
): MergePlan {
  const target = widgets.find(({ id }) => id === targetId);
  const source = widgets.find(({ id }) => id === sourceId);
  if (!target || !source || target === source || isWidgetGroup(source)) return fail('invalid_target');
  if (isWidgetGroup(target) && target.members.some(({ id }) => id === sourceId))
    return fail('invalid_target');

  const { column, row } = WORKSPACE_GRID;
  const [{ layout }, { layout: joining }] = [target, source];
  const minW = Math.max(layout.minW ?? targetMinimum.w, joining.minW ?? sourceMinimum.w);
  const minH = Math.max(layout.minH ?? targetMinimum.h, joining.minH ?? sourceMinimum.h);
  const w = Math.max(layout.w, minW);
  const h = Math.max(layout.h, minH);
  if (w > column || h > row) return fail('no_space');

  const wanted = { x: Math.min(layout.x, column - w), y: Math.min(layout.y, row - h), w, h };
  const others = widgets
    .filter((widget) => widget !== target && widget !== source)
    .map(({ id, layout: place }) => ({
      ...place,
      id,
      minW: leastWidth(place),
      minH: leastHeight(place),
    }));
  const moving = { ...layout, id: targetId, minW, minH };
  const plan = planMakeRoom(moving, wanted, others, WORKSPACE_GRID, { bestEffort: false });
  if (plan?.moving.x !== wanted.x || plan.moving.y !== wanted.y) return fail('no_space');
  return {
    ok: true,
    groupLayout: { ...wanted, minW, minH },
    resizedLayouts: plan.blockers.map(toLayoutPatch),
  };
}

const fail = (reason: 'invalid_target' | 'no_space'): MergePlan => ({ ok: false, reason });
