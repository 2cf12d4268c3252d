import { applyLayoutPatches } from './layout-patches';
import { addIntoItem, mergeItems, removeItem, splitItem } from './widget-groups';
import {
  hasLinkedWidget,
  isWidgetInstrumentLinked,
  setWidgetInstrumentLinkEnabled,
  syncWidgetWithInstrumentLink,
} from './widget-link';
import { findWidgetMember, isWidgetGroup, mapWorkspaceMembers, patchMemberConfig } from './widget-members';
import { getActiveTab, type WorkspaceState, withActiveWidgets, withInstrumentLink } from './workspace-state';
import type {
  LayoutPatch,
  WidgetConfig,
  WidgetLayout,
  WidgetMember,
  WorkspaceItem,
  WorkspaceWidget,
} from './workspace-tab';

type Items = readonly WorkspaceItem[];

/** Changes the items of the active tab; null from `change` means that it can't be done. */
function changeItems(
  state: WorkspaceState,
  change: (items: Items) => Items | null,
  patches: readonly LayoutPatch[] = [],
): WorkspaceState {
  const tab = getActiveTab(state);
  const items = tab && change(tab.widgets);
  return items ? withActiveWidgets(state, applyLayoutPatches(items, patches)) : state;
}

const changeMember = (state: WorkspaceState, id: string, change: (member: WidgetMember) => WidgetMember) =>
  changeItems(state, (items) =>
    mapWorkspaceMembers(items, (member) => (member.id === id ? change(member) : member)),
  );

const activeLink = (state: WorkspaceState) =>
  state.activeTabId === null ? undefined : state.instrumentLinkByTabId[state.activeTabId];

export const addWidget = (state: WorkspaceState, widget: WorkspaceWidget, patches: readonly LayoutPatch[]) =>
  changeItems(state, (items) => [...items, syncWidgetWithInstrumentLink(widget, activeLink(state))], patches);

export const mergeWidgets = (
  state: WorkspaceState,
  targetId: string,
  sourceId: string,
  layout: WidgetLayout,
  patches?: readonly LayoutPatch[],
) => changeItems(state, (items) => mergeItems(items, targetId, sourceId, layout), patches);

export const addIntoWidget = (
  state: WorkspaceState,
  targetId: string,
  widget: WorkspaceWidget,
  layout: WidgetLayout,
  patches?: readonly LayoutPatch[],
) => {
  const synced = syncWidgetWithInstrumentLink(widget, activeLink(state));
  return changeItems(state, (items) => addIntoItem(items, targetId, synced, layout), patches);
};

export const splitWidget = (
  state: WorkspaceState,
  groupId: string,
  memberId: string,
  layout: WidgetLayout,
  patches?: readonly LayoutPatch[],
) => changeItems(state, (items) => splitItem(items, groupId, memberId, layout), patches);

export const switchGroupWidget = (state: WorkspaceState, groupId: string, memberId: string) =>
  changeItems(state, (items) => {
    const group = items.find(({ id }) => id === groupId);
    if (!group || !isWidgetGroup(group) || group.activeWidgetId === memberId) return null;
    if (!group.members.some(({ id }) => id === memberId)) return null;
    return items.map((item) => (item === group ? { ...group, activeWidgetId: memberId } : item));
  });

export const updateAllLayouts = (state: WorkspaceState, patches: readonly LayoutPatch[]) =>
  changeItems(state, (items) => items, patches);

export const updateWidgetConfig = (state: WorkspaceState, id: string, config: WidgetConfig) =>
  changeMember(state, id, (member) => (member.config === config ? member : { ...member, config }));

export const patchWidgetConfig = (state: WorkspaceState, id: string, patch: WidgetConfig) =>
  changeMember(state, id, (member) => patchMemberConfig(member, patch));

/** Takes a widget off the active tab, or off the one on which the user has removed it. */
export function removeWidget(
  state: WorkspaceState,
  id: string,
  tabId: string | null = state.activeTabId,
): WorkspaceState {
  if (tabId !== state.activeTabId) {
    const there = { ...state, activeTabId: tabId };
    const next = removeWidget(there, id);
    return next === there ? state : { ...next, activeTabId: state.activeTabId };
  }
  const removed = removeItem(getActiveTab(state)?.widgets ?? [], id);
  if (!removed) return state;
  return repairLink(withActiveWidgets(state, removed.items), removed.removedIds);
}

/** Switches a widget's link. One that joins takes over what the tab follows. */
export function switchWidgetLink(state: WorkspaceState, id: string, enabled: boolean): WorkspaceState {
  const member = findWidgetMember(getActiveTab(state)?.widgets ?? [], id);
  if (!member || isWidgetInstrumentLinked(member) === enabled) return state;
  const switched = setWidgetInstrumentLinkEnabled(member, enabled);
  if (switched === member) return state;
  const next = changeMember(state, id, () => syncWidgetWithInstrumentLink(switched, activeLink(state)));
  return enabled ? next : repairLink(next, [id]);
}

/** After widgets have left the link: without a linked one there is none, and who left is no origin any more. */
function repairLink(state: WorkspaceState, goneIds: readonly string[]): WorkspaceState {
  const tab = getActiveTab(state);
  const link = activeLink(state);
  if (!tab || !link) return state;
  if (!hasLinkedWidget(tab.widgets)) return withInstrumentLink(state, tab.id, undefined);
  if (link.originWidgetId === null || !goneIds.includes(link.originWidgetId)) return state;
  return withInstrumentLink(state, tab.id, { ...link, originWidgetId: null, originWatchlistSymbol: null });
}
