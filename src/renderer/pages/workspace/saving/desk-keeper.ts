import type { LayoutsApi } from '@/http/workspace/layouts-api';
import type { WorkspaceTab } from '../../../ground/desk/tabs/workspace-tab';
import { type AutoSaveDeps, createAutoSave } from './auto-save';
import type { KeptDesk } from './kept-desk';
import { createLayoutList, type LayoutListDeps } from './layout-list';
import { createTabActions } from './tab-actions';
import type { TabActionsDeps } from './tab-requests';
import { atMost, LAST_SAVE_LIMIT_MS, NOTICE_DELAY_MS } from './timing';
import { trackLayouts } from './tracked-layouts';

export interface DeskKeeperDeps
  extends Omit<AutoSaveDeps, 'layouts' | 'askService'>,
    Pick<LayoutListDeps, 'tellOfTab' | 'endLostOrders'>,
    Pick<TabActionsDeps, 'tell' | 'readPresses' | 'onTabDeleted' | 'onTabCopied'> {
  readonly api: LayoutsApi;
  readonly keptDesk: KeptDesk;
  /** The id under which the service knows this installation; all its windows share it. */
  readonly readClientId: () => string | null;
}

/** How a detached window hands its tab back. */
export interface HandedTab {
  readonly tab: WorkspaceTab;
  /** The signatures of all that the service may hold of it. */
  readonly bases: readonly string[];
}

const isHandedTab = (value: unknown, tabId: string): value is HandedTab => {
  const { tab, bases } = (value ?? {}) as Partial<HandedTab>;
  return tab?.id === tabId && Array.isArray(tab.widgets) && Array.isArray(bases);
};

/** What is left of a tab that another terminal has closed. */
interface ClosedTab {
  readonly closedName: string;
  readonly hadOrders: boolean;
}

const isClosedTab = (value: unknown): value is ClosedTab =>
  typeof (value as Partial<ClosedTab> | undefined)?.closedName === 'string';

export type DeskKeeper = ReturnType<typeof createDeskKeeper>;

/** Keeps the desk of one window and the service's copy of it the same, from its start until it is stopped. */
export function createDeskKeeper(deps: DeskKeeperDeps) {
  const { store, status, timer, detachedTabId, readClientId, tell } = deps;
  const layouts = trackLayouts(deps.api);
  const refetch = () => void list.refetchAndApplyLayouts();
  const autoSave = createAutoSave({ ...deps, layouts, askService: refetch });
  const deletedHere = new Set<string>();
  const list = createLayoutList({ ...deps, layouts, autoSave, deletedHere, onClosedElsewhere });
  const actions = createTabActions({ ...deps, layouts, autoSave, deletedHere, refetch });
  const unwatch = status.subscribe(({ saveFailing }, previous) => {
    if (saveFailing && !previous.saveFailing) tell('自动保存失败');
  });
  let cancelSync = () => {};
  let closed: ClosedTab | undefined;

  const scheduleSync = () => {
    cancelSync();
    cancelSync = timer(NOTICE_DELAY_MS, refetch);
  };

  const tellClosed = (tabId: string, { closedName, hadOrders }: ClosedTab) =>
    deps.tellOfTab(tabId, `“${closedName}”已在别处关闭`, hadOrders);

  /** A detached window closes with its tab and leaves it to the main window to say so. */
  function onClosedElsewhere({ id, name }: WorkspaceTab): void {
    closed = { closedName: name, hadOrders: deps.endLostOrders(id, undefined) };
    if (detachedTabId === null) tellClosed(id, closed);
  }

  /** Takes back a tab whose window has closed. */
  async function reattachSavedTab(tabId: string, handed?: unknown): Promise<void> {
    const known = store.getState().openTabs.find(({ id }) => id === tabId);
    if (isClosedTab(handed)) tellClosed(tabId, handed);
    if (!known || !isHandedTab(handed, tabId)) {
      // This window's own copy is as old as the other window was.
      if (known) await list.reloadTab(tabId);
      store.getState().markTabReattached(tabId);
      return;
    }
    const { tab, bases } = handed;
    layouts.outdateLists();
    autoSave.recordSaved(tabId, ...bases);
    store.getState().markTabReattached(tabId, { ...tab, sort: known.sort });
    // Its saves carried the place that it had when it left.
    if (tab.sort !== known.sort) await actions.sendOrder().catch(() => tell('标签页排序同步失败'));
  }

  return {
    ...actions,
    savePendingLayouts: () => autoSave.savePendingLayouts(),
    hasUnsavedChanges: autoSave.hasUnsavedChanges,
    keepCopies(): void {
      autoSave.keepCopies();
      list.keepDesk();
    },
    reattachSavedTab,

    /** For whoever ends, or loads a tab from the service in another window: false when that would get an older one. */
    async saveCompletely(tabId?: string): Promise<boolean> {
      if (autoSave.mustAsk(tabId)) {
        await atMost(timer, LAST_SAVE_LIMIT_MS, list.refetchAndApplyLayouts());
      }
      while (autoSave.hasUnsavedChanges(tabId)) if (!(await autoSave.savePendingLayouts(tabId))) return false;
      return true;
    },
    /** What another window needs to go on with the tab, or to say what has become of it. */
    handOver(tabId: string): HandedTab | ClosedTab | undefined {
      const tab = store.getState().openTabs.find(({ id }) => id === tabId);
      const bases = autoSave.getBases(tabId);
      return tab && bases.length > 0 ? { tab, bases } : closed;
    },

    /** The first list; a user without any tab gets a blank one. */
    async load(): Promise<void> {
      await list.refetchAndApplyLayouts();
      if (detachedTabId === null && store.getState().openTabs.length === 0) await actions.createBlankTab();
    },
    /** Somebody has changed the stored layouts; this installation's own changes are known here. */
    onLayoutsChanged(notice: unknown): void {
      const source = (notice as { sourceClientId?: unknown } | null | undefined)?.sourceClientId;
      if (source === undefined || source !== readClientId()) scheduleSync();
    },
    /** From now on notices are missed. */
    onLinkLost: autoSave.noteSilence,
    onLinked(): void {
      autoSave.noteSilence();
      scheduleSync();
    },
    stop(): void {
      cancelSync();
      unwatch();
      layouts.stop();
      list.stop();
      autoSave.stop();
    },
  };
}
