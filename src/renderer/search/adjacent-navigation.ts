import { useSyncExternalStore } from 'react';

/** Leads from the product of the current page to the one before or after it in the watchlist. */
export type AdjacentNavApi = {
  canNavigate: boolean;
  /** True when it navigated. */
  navigateAdjacent: (direction: 'prev' | 'next') => boolean;
};

/** One for the window: the page publishes, the arrow buttons in the frame read. */
let currentApi: AdjacentNavApi | null = null;
const listeners = new Set<() => void>();

function setApi(api: AdjacentNavApi | null): void {
  currentApi = api;
  for (const listener of listeners) listener();
}

/** Returns the end of it. */
export function publishAdjacentNav(api: AdjacentNavApi): () => void {
  setApi(api);
  return () => setApi(null);
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

export const useAdjacentNavApi = (): AdjacentNavApi | null =>
  useSyncExternalStore(subscribe, () => currentApi);
