import { getElectronAPI } from '../../desktop-bridge';

/**
 * A window that shows a single detached tab has no use for a login page: signed out, it gives its tab back
 * and closes. Returns false, and does nothing, in every other window. Call it while the window still stands
 * on the route that names its tab.
 */
export function closeSignedOutDetachedWindow(): boolean {
  const api = getElectronAPI();
  if (!api?.isDetachedWindow()) return false;
  const query = new URLSearchParams(window.location.hash.split('?')[1]);
  const tabId = query.get('detachedTabId');
  if (!tabId) return false;
  void api.confirmDetachedWorkspaceClose({ tabId, tab: undefined });
  return true;
}
