import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { onAuthSessionCleared } from '../../../ground/session/session-cleared';

const keyOf = (tabId: string) => `quorvane-tarvik-unsent-orders:${tabId}`;

/**
 * A detached tab's window notes whether it has orders that were begun and not sent: it ends with its user's session, too
 * suddenly to say so then.
 */
export function noteUnsentOrders(tabId: string, areThere: boolean): void {
  try {
    if (areThere) localStorage.setItem(keyOf(tabId), 'open');
    else localStorage.removeItem(keyOf(tabId));
  } catch {
    // Without storage windows don't hear of each other.
  }
}

function takeNote(tabId: string): boolean {
  try {
    return localStorage.getItem(keyOf(tabId)) !== null;
  } catch {
    return false;
  } finally {
    noteUnsentOrders(tabId, false);
  }
}

let wereLost = false;

/** Whether such orders have ended with their window, and not by their user's doing, since this was asked last. */
export function takeLostElsewhere(): boolean {
  const were = wereLost;
  wereLost = false;
  return were;
}

useWorkspaceStore.subscribe(({ detachedTabIds, tabsHydrated }, { detachedTabIds: previous }) => {
  if (detachedTabIds === previous) return;
  const ended = previous.filter((tabId) => !detachedTabIds.includes(tabId)).map(takeNote);
  // Else the user has closed the window himself.
  if (!tabsHydrated && ended.includes(true)) wereLost = true;
});
onAuthSessionCleared(() => void takeLostElsewhere());
