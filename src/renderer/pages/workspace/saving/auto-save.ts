import type { WorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { DeskStatusStore } from './desk-status';
import { TabSaver, type TabSaverDeps } from './tab-saver';

export interface AutoSaveDeps extends Pick<TabSaverDeps, 'layouts' | 'copies' | 'timer' | 'askService'> {
  readonly store: WorkspaceStore;
  readonly status: DeskStatusStore;
  /** The tab for which this window was opened; null in the main window. */
  readonly detachedTabId: string | null;
}

export type AutoSave = ReturnType<typeof createAutoSave>;

/** Saves the tabs of this window as they change. Tabs that the service doesn't know are left alone. */
export function createAutoSave(deps: AutoSaveDeps) {
  const { store, status, copies, detachedTabId } = deps;
  const savers = new Map<string, TabSaver>();
  const suspended = new Set<string>();

  /** A detached tab is saved by its own window, and by no other. */
  const isOwn = (tabId: string) =>
    detachedTabId === null ? !store.getState().detachedTabIds.includes(tabId) : tabId === detachedTabId;

  const maySave = () => status.getState().loaded;

  /** Of one tab, or else of all. */
  const saversOf = (tabId?: string) =>
    [...savers].flatMap(([id, saver]) => (tabId === undefined || id === tabId ? [saver] : []));

  const lookAtAll = () => {
    for (const saver of savers.values()) saver.look();
  };
  const reportFailing = () =>
    status.setState({ saveFailing: [...savers.values()].some(({ failing }) => failing) });

  /** Remembers what the service holds of a tab, or all that it may hold, and saves the tab from now on. */
  function recordSaved(tabId: string, ...bases: readonly string[]): void {
    const saver = savers.get(tabId);
    if (saver) saver.bases = bases;
    else {
      const read = () =>
        isOwn(tabId) && !suspended.has(tabId)
          ? store.getState().openTabs.find(({ id }) => id === tabId)
          : undefined;
      savers.set(tabId, new TabSaver(bases, { ...deps, read, maySave, onFailingChanged: reportFailing }));
    }
  }

  function forgetTab(tabId: string): void {
    savers.get(tabId)?.dispose();
    savers.delete(tabId);
    suspended.delete(tabId);
    copies.remove(tabId);
    reportFailing();
  }

  const unwatch = store.subscribe((state, previous) => {
    if (state.openTabs !== previous.openTabs || state.detachedTabIds !== previous.detachedTabIds) lookAtAll();
  });

  return {
    isOwn,
    recordSaved,
    forgetTab,
    /** All that the service may hold of this window's saves of a tab. */
    getBases: (tabId: string): readonly string[] => savers.get(tabId)?.bases ?? [],
    wasJustSaved: (tabId: string): boolean => savers.get(tabId)?.wasJustSaved ?? false,
    savedTabIds: () => [...savers.keys()],
    hasUnsavedChanges: (tabId?: string) => saversOf(tabId).some((saver) => saver.hasChanges()),
    /** Something unsaved waits until the service has been asked what it holds. */
    mustAsk: (tabId?: string) => saversOf(tabId).some((saver) => saver.mustAsk && saver.hasChanges()),

    /** Saves what is unsaved now; false when some of it failed. */
    async savePendingLayouts(tabId?: string): Promise<boolean> {
      const results = await Promise.all(saversOf(tabId).map((saver) => saver.save()));
      return results.every(Boolean);
    },
    /** Notices of other terminals may be missing: their changes must not be saved over. */
    noteSilence(): void {
      for (const saver of savers.values()) saver.noteSilence();
    },
    /** Looks again at tabs whose saved content was learned anew. */
    scheduleUnsaved(): void {
      for (const saver of savers.values()) saver.schedule();
    },

    /** Lets the tab's last save end and begins no other. */
    async suspendTab(tabId: string): Promise<void> {
      suspended.add(tabId);
      await savers.get(tabId)?.save();
    },
    resumeTab(tabId: string): void {
      suspended.delete(tabId);
      savers.get(tabId)?.schedule();
    },

    keepCopies(): void {
      for (const saver of savers.values()) saver.keepCopy();
    },
    stop(): void {
      unwatch();
      for (const saver of savers.values()) saver.dispose();
      savers.clear();
    },
  };
}
