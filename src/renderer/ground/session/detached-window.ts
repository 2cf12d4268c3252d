import { getElectronAPI } from '../window/desktop-bridge';
import { DETACHED_TAB_ID } from '../window/detached-tab';

/**
 * A window that shows a single detached tab has no use for a login page: signed out, it gives its tab back
 * and closes. Returns false, and does nothing, in every other window. Call it while the window still stands
 * on the route that names its tab.
 */
export function closeSignedOutDetachedWindow(): boolean {
  if (DETACHED_TAB_ID === null) return false;
  void getElectronAPI()?.confirmDetachedWorkspaceClose({ tabId: DETACHED_TAB_ID, tab: undefined });
  return true;
}
