import type { TabInstrumentLink } from './link-types';
import { uniqueTabName } from './tab-names';
import { getWidgetInstrumentLinkCapability, syncWidgetWithInstrumentLink } from './widget-link';
import { getWorkspaceMembers } from './widget-members';
import { retainInstrumentLinksForTabs, type WorkspaceState, withInstrumentLink } from './workspace-state';
import type { WidgetMember, WorkspaceTab } from './workspace-tab';

type Tabs = readonly WorkspaceTab[];

const idsOf = (tabs: Tabs) => new Set(tabs.map(({ id }) => id));

const renumber = (tabs: Tabs): Tabs => tabs.map((tab, sort) => (tab.sort === sort ? tab : { ...tab, sort }));

/** Leaves a tab that has a window of its own for the first that has none; stays when there is no other. */
function awayFromDetached(tabs: Tabs, activeTabId: string | null, detachedTabIds: readonly string[]) {
  if (activeTabId === null || !detachedTabIds.includes(activeTabId)) return activeTabId;
  return tabs.find(({ id }) => !detachedTabIds.includes(id))?.id ?? activeTabId;
}

export function setTabs(state: WorkspaceState, tabs: Tabs): WorkspaceState {
  const ids = idsOf(tabs);
  const detachedTabIds = state.detachedTabIds.filter((id) => ids.has(id));
  const { activeTabId } = state;
  const wanted = activeTabId !== null && ids.has(activeTabId) ? activeTabId : (tabs[0]?.id ?? null);
  return {
    ...state,
    openTabs: tabs,
    activeTabId: awayFromDetached(tabs, wanted, detachedTabIds),
    detachedTabIds,
    instrumentLinkByTabId: retainInstrumentLinksForTabs(state.instrumentLinkByTabId, ids),
    tabsHydrated: true,
  };
}

/** They leave the window until their user comes back; with the service they stay. */
export const sendTabsAway = (state: WorkspaceState): WorkspaceState => ({
  ...state,
  openTabs: [],
  detachedTabIds: [],
  tabsHydrated: false,
});

/**
 * Takes over the tabs as the service has them; `replaced` were changed by another terminal, as may have been all that
 * were away. Where their widgets show another product than the one that the tab follows here, the latter is out of date
 * and would win.
 */
export function adoptTabs(state: WorkspaceState, tabs: Tabs, replaced: ReadonlySet<string>): WorkspaceState {
  const outdated = tabs.filter(({ id, widgets }) => {
    const link = state.instrumentLinkByTabId[id];
    return (
      (replaced.has(id) || !state.tabsHydrated) &&
      link &&
      getWorkspaceMembers(widgets).some((member) => differsFrom(member, link))
    );
  });
  return outdated.reduce((next, { id }) => withInstrumentLink(next, id, undefined), setTabs(state, tabs));
}

const differsFrom = (member: WidgetMember, link: TabInstrumentLink) =>
  getWidgetInstrumentLinkCapability(member.type)?.role === 'bidirectional' &&
  syncWidgetWithInstrumentLink(member, link) !== member;

export const appendTab = (state: WorkspaceState, tab: WorkspaceTab, isShown = true): WorkspaceState => ({
  ...state,
  openTabs: [...state.openTabs, tab],
  activeTabId: isShown ? tab.id : state.activeTabId,
});

export function insertTabAfter(
  state: WorkspaceState,
  tabId: string,
  tab: WorkspaceTab,
  isShown = true,
): WorkspaceState {
  const index = state.openTabs.findIndex(({ id }) => id === tabId);
  const openTabs = renumber(state.openTabs.toSpliced(index < 0 ? state.openTabs.length : index + 1, 0, tab));
  return { ...state, openTabs, activeTabId: isShown ? tab.id : state.activeTabId };
}

export function removeTab(state: WorkspaceState, tabId: string): WorkspaceState {
  const index = state.openTabs.findIndex(({ id }) => id === tabId);
  const openTabs = renumber(state.openTabs.filter(({ id }) => id !== tabId));
  const neighbour = openTabs[Math.max(index - 1, 0)]?.id ?? null;
  return {
    ...state,
    openTabs,
    activeTabId: state.activeTabId === tabId ? neighbour : state.activeTabId,
    detachedTabIds: state.detachedTabIds.filter((id) => id !== tabId),
    instrumentLinkByTabId: retainInstrumentLinksForTabs(state.instrumentLinkByTabId, idsOf(openTabs)),
    pendingRenameTabId: state.pendingRenameTabId === tabId ? null : state.pendingRenameTabId,
  };
}

export const switchTab = (state: WorkspaceState, tabId: string): WorkspaceState =>
  state.activeTabId === tabId ? state : { ...state, activeTabId: tabId };

export const setArranging = (state: WorkspaceState, arranging: boolean): WorkspaceState =>
  state.arranging === arranging ? state : { ...state, arranging };

export const requestRenameTab = (state: WorkspaceState, tabId: string): WorkspaceState => ({
  ...state,
  pendingRenameTabId: tabId,
});

export const clearPendingRenameTab = (state: WorkspaceState): WorkspaceState =>
  state.pendingRenameTabId === null ? state : { ...state, pendingRenameTabId: null };

export function markTabDetached(state: WorkspaceState, tabId: string): WorkspaceState {
  if (state.detachedTabIds.includes(tabId)) return state;
  const detachedTabIds = [...state.detachedTabIds, tabId];
  const activeTabId = awayFromDetached(state.openTabs, state.activeTabId, detachedTabIds);
  // The other window chooses products from now on; the record is built anew when the tab comes back.
  return withInstrumentLink({ ...state, detachedTabIds, activeTabId }, tabId, undefined);
}

export const markTabReattached = (
  state: WorkspaceState,
  tabId: string,
  tab?: WorkspaceTab,
): WorkspaceState => ({
  ...state,
  openTabs: tab ? state.openTabs.map((open) => (open.id === tabId ? tab : open)) : state.openTabs,
  detachedTabIds: state.detachedTabIds.filter((id) => id !== tabId),
});

export function setDetachedTabIds(state: WorkspaceState, tabIds: readonly string[]): WorkspaceState {
  const open = idsOf(state.openTabs);
  // Before the first tabs arrive the list is taken whole; `setTabs` prunes it then.
  const detachedTabIds = open.size === 0 ? tabIds : tabIds.filter((id) => open.has(id));
  const activeTabId = awayFromDetached(state.openTabs, state.activeTabId, detachedTabIds);
  return { ...state, detachedTabIds, activeTabId };
}

export function renameTab(state: WorkspaceState, tabId: string, name: string): WorkspaceState {
  const wanted = name.trim();
  const tab = state.openTabs.find(({ id }) => id === tabId);
  if (!wanted || !tab) return state;
  const taken = state.openTabs.filter((other) => other !== tab).map((other) => other.name);
  const unique = uniqueTabName(wanted, taken);
  if (unique === tab.name) return state;
  return {
    ...state,
    openTabs: state.openTabs.map((open) => (open === tab ? { ...tab, name: unique } : open)),
  };
}

/** The moved tab takes the place of the other. */
export function reorderTabs(state: WorkspaceState, fromId: string, toId: string): WorkspaceState {
  const from = state.openTabs.findIndex(({ id }) => id === fromId);
  const to = state.openTabs.findIndex(({ id }) => id === toId);
  const tab = state.openTabs[from];
  if (!tab || to < 0 || from === to) return state;
  return { ...state, openTabs: renumber(state.openTabs.toSpliced(from, 1).toSpliced(to, 0, tab)) };
}

/** Puts the tabs back into an earlier order and leaves all else as it has become since. */
export function restoreTabOrder(state: WorkspaceState, tabIds: readonly string[]): WorkspaceState {
  const placeOf = ({ id }: WorkspaceTab) => (tabIds.includes(id) ? tabIds.indexOf(id) : tabIds.length);
  const openTabs = renumber(state.openTabs.toSorted((one, other) => placeOf(one) - placeOf(other)));
  return { ...state, openTabs };
}
