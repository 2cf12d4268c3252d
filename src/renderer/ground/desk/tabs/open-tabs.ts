import { useWorkspaceStore } from './workspace-store';

/** Calls the listener when tabs have opened or closed, for what is kept per tab and has to go with it. */
export function onOpenTabsChanged(listener: (isOpen: (tabId: string) => boolean) => void): () => void {
  return useWorkspaceStore.subscribe(({ openTabs }, previous) => {
    if (openTabs === previous.openTabs) return;
    const ids = new Set(openTabs.map(({ id }) => id));
    const isSame = ids.size === previous.openTabs.length && previous.openTabs.every(({ id }) => ids.has(id));
    if (!isSame) listener((tabId) => ids.has(tabId));
  });
}
