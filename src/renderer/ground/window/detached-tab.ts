import { getElectronAPI } from './desktop-bridge';

/** Kept for the session of the page: it outlives a reload, but not the window. */
const STORAGE_KEY = 'quorvane-tarvik-detached-tab';

/** The address that names the tab is left with the first change of page, also with one back to the workspace. */
function readDetachedTabId(): string | null {
  if (!getElectronAPI()?.isDetachedWindow()) return null;
  const named = new URLSearchParams(window.location.hash.split('?')[1]).get('detachedTabId');
  if (named === null) return globalThis.sessionStorage?.getItem(STORAGE_KEY) ?? null;
  globalThis.sessionStorage?.setItem(STORAGE_KEY, named);
  return named;
}

/** The tab for which this window was opened, as long as it stands, or null in the main window. */
export const DETACHED_TAB_ID: string | null = readDetachedTabId();
