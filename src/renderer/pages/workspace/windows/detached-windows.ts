import type { DetachWorkspaceTabRequest, ElectronApi } from '@/bridge';
import type { WorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { DeskKeeper } from '../saving/desk-keeper';
import type { DeskStatusStore } from '../saving/desk-status';
import { atMost, LAST_SAVE_LIMIT_MS, type Timer } from '../saving/timing';
import { leaveLook, takeUpLook } from './moved-look';

/** What the desktop host offers for tabs in windows of their own. */
export type TabWindowsHost = Pick<
  ElectronApi,
  | 'detachWorkspaceTab'
  | 'listDetachedWorkspaceTabs'
  | 'confirmDetachedWorkspaceClose'
  | 'onWorkspaceTabDetached'
  | 'onWorkspaceTabReattached'
  | 'onDetachedWorkspaceCloseRequested'
>;

/** Lets the main window know which tabs have left it; resolves once the host has named those that have by now. */
export function followDetachedTabs(host: TabWindowsHost, store: WorkspaceStore, keeper: DeskKeeper) {
  const { markTabDetached, setDetachedTabIds } = store.getState();
  const undo = [
    host.onWorkspaceTabDetached(({ tabId }) => markTabDetached(tabId)),
    host.onWorkspaceTabReattached(({ tabId, tab }) => {
      takeUpLook(tabId);
      void keeper.reattachSavedTab(tabId, tab);
    }),
  ];
  let following = true;
  const known = host.listDetachedWorkspaceTabs().then(
    (tabIds) => {
      if (following) setDetachedTabIds(tabIds);
    },
    // It starts without any then.
    () => {},
  );
  const stop = () => {
    following = false;
    for (const release of undo) release();
  };
  return { known, stop };
}

export type DetachResult = 'detached' | 'too-many' | 'unsaved';

/** Moves a tab into a window of its own, which loads it from the service. */
export async function detachTab(
  host: Pick<TabWindowsHost, 'detachWorkspaceTab'>,
  keeper: DeskKeeper,
  tab: DetachWorkspaceTabRequest,
): Promise<DetachResult> {
  if (!(await keeper.saveCompletely(tab.tabId))) return 'unsaved';
  leaveLook(tab.tabId);
  return (await host.detachWorkspaceTab(tab)).ok ? 'detached' : 'too-many';
}

interface DetachedWindow {
  readonly tabId: string;
  readonly host: TabWindowsHost;
  readonly store: WorkspaceStore;
  readonly status: DeskStatusStore;
  readonly keeper: DeskKeeper;
  readonly timer: Timer;
}

/** Answers for a detached window: it saves and hands its tab back before it closes, and ends with its tab. */
export function serveDetachedWindow({
  tabId,
  host,
  store,
  status,
  keeper,
  timer,
}: DetachedWindow): () => void {
  let closing = false;
  takeUpLook(tabId);

  async function close(): Promise<void> {
    if (closing) return;
    closing = true;
    await atMost(timer, LAST_SAVE_LIMIT_MS, keeper.saveCompletely());
    leaveLook(tabId);
    // Whatever is still unsaved now becomes the main window's business.
    await host.confirmDetachedWorkspaceClose({ tabId, tab: keeper.handOver(tabId) }).catch(() => {
      closing = false;
    });
  }

  const closeWithoutTab = () => {
    const isGone = status.getState().loaded && !store.getState().openTabs.some(({ id }) => id === tabId);
    if (isGone) void close();
  };
  const undo = [
    host.onDetachedWorkspaceCloseRequested(() => void close()),
    store.subscribe(closeWithoutTab),
    status.subscribe(closeWithoutTab),
  ];
  return () => {
    for (const release of undo) release();
  };
}
