/*
 * Keeps the tabs and widgets of the desk in a Zustand store whose actions are state operations
 * bound to the store's own read and write. An action reads the current state, computes the next
 * one and writes it only if another object came back. The module also sets up the one shared
 * store: it starts from the stored view, writes the view fields back as they change, takes in new
 * stored views and empties the tabs when the session is cleared. All of this wiring runs on
 * import.
 */
import { create } from 'zustand';
import { onAuthSessionCleared, onAuthSessionEnded } from '../../session/session-cleared';
import { DETACHED_TAB_ID } from '../../window/detached-tab';
import { applyInstrumentLinkUpdate, isTabChoice } from './apply-link-update';
import { hasSameContent } from './canonical-text';
import { toastInstrumentResolveFailed } from './instrument-resolve-toast';
import type { InstrumentLinkUpdate } from './link-types';
import { onStoredViewChanged, readStoredView, type StoredView, writeStoredView } from './stored-view';
import { tellTabChoice } from './tab-choices';
import * as tabs from './tab-operations';
import * as widgets from './widget-operations';
import { INITIAL_WORKSPACE, setChartIndicatorParams, type WorkspaceState } from './workspace-state';
import { TEMPLATE_EDITOR_TAB_PREFIX } from './workspace-tab';

/**
 * An operation says that it changed nothing by returning the very object it was given; an equal
 * copy counts as a change.
 */
type Operation<Args extends unknown[]> = (state: WorkspaceState, ...args: Args) => WorkspaceState;

/**
 * The state is fetched through `read` on each call and not captured once, so two actions in a row
 * build on each other's result.
 */
function bindOperations(read: () => WorkspaceState, write: (state: WorkspaceState) => void) {
  /** Tells whether the operation changed anything: the grid's operations can be refused. */
  const attempt =
    <Args extends unknown[]>(operation: Operation<Args>) =>
    (...args: Args): boolean => {
      const state = read();
      const next = operation(state, ...args);
      if (next === state) return false;
      // Zustand merges this shallowly into the store, so the actions survive, and a key missing
      // from `next` would keep its old value.
      write(next);
      return true;
    };
  // Hides the boolean from callers by type alone; the function is the one that `attempt` returns.
  const run = <Args extends unknown[]>(operation: Operation<Args>): ((...args: Args) => void) =>
    attempt(operation);

  return {
    setTabs: run(tabs.setTabs),
    adoptTabs: run(tabs.adoptTabs),
    sendTabsAway: run(tabs.sendTabsAway),
    appendTab: run(tabs.appendTab),
    insertTabAfter: run(tabs.insertTabAfter),
    removeTab: run(tabs.removeTab),
    switchTab: run(tabs.switchTab),
    markTabDetached: run(tabs.markTabDetached),
    markTabReattached: run(tabs.markTabReattached),
    setDetachedTabIds: run(tabs.setDetachedTabIds),
    renameTab: run(tabs.renameTab),
    requestRenameTab: run(tabs.requestRenameTab),
    clearPendingRenameTab: run(tabs.clearPendingRenameTab),
    reorderTabs: run(tabs.reorderTabs),
    restoreTabOrder: run(tabs.restoreTabOrder),
    setArranging: run(tabs.setArranging),

    addWidget: run(widgets.addWidget),
    removeWidget: run(widgets.removeWidget),
    switchGroupWidget: run(widgets.switchGroupWidget),
    updateAllLayouts: run(widgets.updateAllLayouts),
    mergeWidgets: attempt(widgets.mergeWidgets),
    addIntoWidget: attempt(widgets.addIntoWidget),
    splitWidget: attempt(widgets.splitWidget),

    updateWidgetConfig: run(widgets.updateWidgetConfig),
    patchWidgetConfig: run(widgets.patchWidgetConfig),
    setWidgetInstrumentLinkEnabled: run(widgets.switchWidgetLink),
    updateChartIndicatorParams: run(setChartIndicatorParams),
    // Bound by hand, as this operation returns an unresolved instrument beside the state and has
    // effects outside the store.
    updateInstrumentLink: (update: InstrumentLinkUpdate): void => {
      const { state, unresolved } = applyInstrumentLinkUpdate(read(), update);
      if (state !== read()) write(state);
      // An update that could not be resolved ends in the toast and is not told as a tab's choice.
      // Otherwise the choice is judged by the state after the write, which is why `read()` is
      // called again.
      if (unresolved) toastInstrumentResolveFailed(unresolved);
      else if (isTabChoice(read(), update))
        tellTabChoice('widgetId' in update.origin ? update.origin.widgetId : null);
    },
  };
}

/**
 * Later spreads win, so `initial` overrides the defaults. Each call gives a separate store, and
 * only the shared one below is tied to storage and session.
 */
export const createWorkspaceStore = (initial: Partial<WorkspaceState> = {}) =>
  create<WorkspaceState & ReturnType<typeof bindOperations>>()((set, get) => ({
    ...INITIAL_WORKSPACE,
    ...initial,
    ...bindOperations(get, set),
  }));

export type WorkspaceStore = ReturnType<typeof createWorkspaceStore>;

/** The desk of this window: tabs, widgets, and what links them. */
export const useWorkspaceStore = createWorkspaceStore({
  ...readStoredView(),
  // A detached window shows no other tab, not even for the moment until the list has come.
  ...(DETACHED_TAB_ID === null ? {} : { activeTabId: DETACHED_TAB_ID }),
});

/** The fields that a window stores; which tab a detached one shows is no business of the next start. */
const STORED_FIELDS: readonly (keyof StoredView)[] = [
  'productSelectorSize',
  'chartIndicatorParams',
  ...(DETACHED_TAB_ID === null ? (['activeTabId'] as const) : []),
];

useWorkspaceStore.subscribe((state, previous) => {
  // The next start finds the tab from which a template was opened, not the one on which it is edited.
  const isPassing = state.activeTabId?.startsWith(TEMPLATE_EDITOR_TAB_PREFIX);
  // Compared by identity. Going from tab `a` to a template editor stores no tab, and going on from
  // there to `b` stores `b`.
  const changed = STORED_FIELDS.filter(
    (field) => state[field] !== previous[field] && !(isPassing && field === 'activeTabId'),
  );
  // The subscriber runs on every change of the store, and most fields, such as the widgets' tabs,
  // are not part of the stored view.
  if (changed.length === 0) return;
  writeStoredView(INITIAL_WORKSPACE, Object.fromEntries(changed.map((field) => [field, state[field]])));
});

// The active tab is left out here, so a view stored meanwhile does not switch the tab that this
// window shows.
onStoredViewChanged((view) => {
  const state = useWorkspaceStore.getState();
  for (const field of ['productSelectorSize', 'chartIndicatorParams'] as const) {
    // Equal content in new objects is passed over: setting it would look like a change to the
    // subscriber above and be written once more.
    if (view[field] && !hasSameContent(view[field], state[field])) {
      useWorkspaceStore.setState({ [field]: view[field] });
    }
  }
});

onAuthSessionEnded(useWorkspaceStore.getState().sendTabsAway);
// The next account must see nothing of this one.
onAuthSessionCleared(() => useWorkspaceStore.getState().setTabs([]));
