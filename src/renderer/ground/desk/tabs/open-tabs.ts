import { Listeners } from '@/shared-core/listeners';
import { useWorkspaceStore } from './workspace-store';
import type { WorkspaceTab } from './workspace-tab';

const back = new Listeners<readonly WorkspaceTab[]>();
const changed = new Listeners<(tabId: string) => boolean>();

/** Calls the listener when tabs have opened or closed, for what is kept per tab and has to go with it. */
export const onOpenTabsChanged = (listener: (isOpen: (tabId: string) => boolean) => void): (() => void) =>
  changed.add(listener);

/** Hears before that of the tabs that come to a user who has signed in, maybe anew: some may have changed meanwhile. */
export const onTabsBack = (listener: (tabs: readonly WorkspaceTab[]) => void): (() => void) =>
  back.add(listener);

useWorkspaceStore.subscribe(({ openTabs, tabsHydrated }, previous) => {
  // While they are away nobody knows which are still there.
  if (!tabsHydrated || (openTabs === previous.openTabs && previous.tabsHydrated)) return;
  if (!previous.tabsHydrated && openTabs.length > 0) back.notify(openTabs);
  const ids = new Set(openTabs.map(({ id }) => id));
  const isSame = ids.size === previous.openTabs.length && previous.openTabs.every(({ id }) => ids.has(id));
  if (!isSame || !previous.tabsHydrated) changed.notify((tabId) => ids.has(tabId));
});
