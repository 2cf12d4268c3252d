import { giveTabLook, type TabLook, takeTabLook } from '../../../ground/desk/tabs/widget-memory';

const keyOf = (tabId: string) => `quorvane-tarvik-moved-look:${tabId}`;

/** Leaves the look of a tab's widgets for the window that goes on with the tab. */
export function leaveLook(tabId: string): void {
  try {
    localStorage.setItem(keyOf(tabId), JSON.stringify(takeTabLook(tabId)));
  } catch {
    // Without room for it they look there as they did last, or like new ones.
  }
}

/** Once: the next move brings its own. */
export function takeUpLook(tabId: string): void {
  try {
    const look = JSON.parse(localStorage.getItem(keyOf(tabId)) ?? '{}') as TabLook;
    localStorage.removeItem(keyOf(tabId));
    giveTabLook(tabId, look);
  } catch {
    // They look like new ones then.
  }
}
