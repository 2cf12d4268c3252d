import { getElectronAPI } from './desktop-bridge';

/**
 * The tab for which this window was opened, or null in the main window. Read once: the route that names the tab
 * is left with the first change of page, while the window stays what it is.
 */
export const DETACHED_TAB_ID: string | null = getElectronAPI()?.isDetachedWindow()
  ? new URLSearchParams(window.location.hash.split('?')[1]).get('detachedTabId')
  : null;
