/*
 * Opens this window's desk with the real parts: the app's stores, the layouts API, toasts, browser
 * timers and copies kept under the user's id. While the desk is open its keeper is the current
 * one, and saving is tied to the window losing focus, being hidden or left, and to the end of the
 * session. Call the returned function before opening another desk, since it sets the current
 * keeper to null whichever desk put it there.
 */
import { toast } from '@/components/toast/toast';
import { layoutsApi } from '@/http/workspace/layouts-api';
import { giveTabLook, takeTabLook } from '../../../ground/desk/tabs/widget-memory';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { clientAuthSession } from '../../../ground/session/account-session';
import { useAuthStore } from '../../../ground/session/auth-store';
import { onSessionEnding } from '../../../ground/session/session-ending';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import { DETACHED_TAB_ID } from '../../../ground/window/detached-tab';
import { useWorkspaceOrderTicketStore } from '../../../shared/order-tickets/ticket/workspace-order-ticket';
import { endLostOrders } from '../orders/end-open-orders';
import { countPresses } from './count-presses';
import type { DeskKeeper } from './desk-keeper';
import { createDeskStatus } from './desk-status';
import { storeKeptDesk } from './kept-desk';
import { openDesk } from './open-desk';
import { windowTimer } from './timing';
import { storeUnsavedCopies } from './unsaved-copies';

export const deskStatus = createDeskStatus();

/**
 * Passed on as a function, because the two stores below are built once at load while the user may
 * change later.
 */
const readUserId = () => String(useAuthStore.getState().user?.id ?? '');
const copies = storeUnsavedCopies(readUserId);
const keptDesk = storeKeptDesk(readUserId, DETACHED_TAB_ID);

let current: DeskKeeper | null = null;

/** The one keeper of this window's desk, shared by all who make or close tabs; null while nobody is signed in. */
export const getDeskKeeper = (): DeskKeeper | null => current;

/** Loads this window's tabs and keeps them saved until the result is called. */
export function openWindowDesk(): () => void {
  const presses = countPresses();
  const { keeper, close } = openDesk({
    host: getElectronAPI(),
    store: useWorkspaceStore,
    status: deskStatus,
    api: layoutsApi,
    timer: windowTimer,
    detachedTabId: DETACHED_TAB_ID,
    copies,
    keptDesk,
    readClientId: clientAuthSession.readDeviceId,
    tell: (title) => toast.error(title),
    tellOfTab: (tabId, title, hadOrders) =>
      toast.warning(title, {
        id: `desk-tab-${tabId}`,
        description: hadOrders ? '未发出的委托已关闭' : undefined,
      }),
    endLostOrders,
    readPresses: presses.read,
    onTabDeleted: (tabId) => useWorkspaceOrderTicketStore.getState().clearTab(tabId),
    onTabCopied: (tabId, copyId) => giveTabLook(copyId, takeTabLook(tabId)),
  });
  current = keeper;

  // Whoever turns to another window may end the app from there.
  const save = () => void keeper.savePendingLayouts();
  // The event also fires when the window comes back into view; only hiding it saves.
  const saveWhenHidden = () => {
    if (document.hidden) save();
  };
  const forgetEnding = onSessionEnding(() => keeper.saveCompletely());
  window.addEventListener('blur', save);
  // A page that is going away cannot wait for the service, so copies are kept instead. The same
  // function reference is needed to remove the listener later.
  window.addEventListener('pagehide', keeper.keepCopies);
  document.addEventListener('visibilitychange', saveWhenHidden);
  return () => {
    forgetEnding();
    presses.stop();
    window.removeEventListener('blur', save);
    window.removeEventListener('pagehide', keeper.keepCopies);
    document.removeEventListener('visibilitychange', saveWhenHidden);
    // Copies are kept while the desk is still open, and after the listeners are gone, so no blur
    // or pagehide can reach a keeper whose desk is closed.
    keeper.keepCopies();
    close();
    current = null;
  };
}
