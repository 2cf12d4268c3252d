import { createWidgetId, resolveWidgetConfig } from '../../../ground/desk/catalogue/new-widget';
import { findWidgetFacts } from '../../../ground/desk/catalogue/widget-catalogue';
import { withDefaultWidgetInstrumentLinkEnabled } from '../../../ground/desk/tabs/widget-link';
import { getWorkspaceMembers, isWidgetGroup } from '../../../ground/desk/tabs/widget-members';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { WorkspaceItem, WorkspaceWidget } from '../../../ground/desk/tabs/workspace-tab';
import { planMerge } from './merge-preview';
import { toLayoutPatch } from './placement/merge-plan';
import { planWidgetPlacement } from './placement/plan-placement';
import { toPlanningWidget } from './placement/widget-size';
import { readShownItems } from './shown-items';

/** The key of a type, or a widget that is there already but for its place. */
export type AddWidgetRequest = string | WorkspaceWidget;

/** Puts a widget on the tab that is shown; says whether there was room. */
export type AddWidget = (request: AddWidgetRequest) => { readonly ok: boolean };

export const REFUSE_WIDGET: AddWidget = () => ({ ok: false });

/** A new widget of a type, at its usual size and without a place. */
export function createWidgetDraft(type: string, isLinked: boolean, id = createWidgetId()): WorkspaceWidget {
  const facts = findWidgetFacts(type);
  const { w, h } = facts?.defaultSize ?? { w: 1, h: 1 };
  const least = facts && { minW: facts.minSize.w, minH: facts.minSize.h };
  const widget = { id, type, config: resolveWidgetConfig(type), layout: { x: 0, y: 0, w, h, ...least } };
  return withLinkSwitch(widget, isLinked);
}

const withLinkSwitch = (widget: WorkspaceWidget, isLinked: boolean): WorkspaceWidget => ({
  ...widget,
  config: withDefaultWidgetInstrumentLinkEnabled(widget, isLinked).config,
});

/** Of each type the first widget of a tab joins the link, unless its config says otherwise. */
function toNewWidget(
  items: readonly WorkspaceItem[],
  request: AddWidgetRequest,
  id?: string,
): WorkspaceWidget {
  const type = typeof request === 'string' ? request : request.type;
  const isFirst = !getWorkspaceMembers(items).some((member) => member.type === type);
  return typeof request === 'string'
    ? createWidgetDraft(type, isFirst, id)
    : withLinkSwitch(request, isFirst);
}

/** Finds a place for the new widget, beside the others or, given a target, in its frame. */
export function planAddition(
  items: readonly WorkspaceItem[],
  request: AddWidgetRequest,
  mergeIntoId: string | null,
  id?: string,
) {
  const widget = toNewWidget(items, request, id);
  if (mergeIntoId === null) {
    const placement = planWidgetPlacement(items.map(toPlanningWidget), widget);
    return placement.ok ? { widget, placement: placement.plan } : null;
  }
  const target = items.find((item) => item.id === mergeIntoId);
  if (!target || isWidgetGroup(target)) return null;
  const merge = planMerge([...items, widget], mergeIntoId, widget.id);
  return merge.ok ? { widget, target, merge } : null;
}

export function addWidget(tabId: string, request: AddWidgetRequest, mergeIntoId: string | null): boolean {
  const items = readShownItems(tabId);
  const plan = items && planAddition(items, request, mergeIntoId);
  if (!plan) return false;
  const store = useWorkspaceStore.getState();
  const { widget } = plan;
  if (plan.merge) {
    const { groupLayout, resizedLayouts } = plan.merge;
    return store.addIntoWidget(plan.target.id, widget, groupLayout, resizedLayouts);
  }
  const { x, y, w, h } = plan.placement.newLayout;
  const placed = { ...widget, layout: { ...widget.layout, x, y, w, h } };
  store.addWidget(placed, plan.placement.resizedLayouts.map(toLayoutPatch));
  return true;
}
