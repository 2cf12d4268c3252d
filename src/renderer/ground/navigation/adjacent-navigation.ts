import { useLayoutEffect, useSyncExternalStore } from 'react';
import { Listeners } from '@/shared-core/listeners';

export type AdjacentDirection = 'prev' | 'next';

/** Leads from the product of the current page to the one before or after it in the watchlist. */
export type AdjacentNavApi = {
  canNavigate: boolean;
  /** True when it navigated. */
  navigateAdjacent: (direction: AdjacentDirection) => boolean;
};

/** One for the window: the frame publishes, the arrows beside a page's product read. */
let currentApi: AdjacentNavApi | null = null;
const listeners = new Listeners<void>();

function setApi(api: AdjacentNavApi | null): void {
  currentApi = api;
  listeners.notify();
}

/** For as long as the caller is on the screen. */
export function usePublishWatchlistAdjacentNav(
  canNavigate: boolean,
  navigateAdjacent: AdjacentNavApi['navigateAdjacent'],
): void {
  useLayoutEffect(() => {
    setApi({ canNavigate, navigateAdjacent });
    return () => setApi(null);
  }, [canNavigate, navigateAdjacent]);
}

const subscribe = (listener: () => void): (() => void) => listeners.add(listener);

export const useAdjacentNavApi = (): AdjacentNavApi | null =>
  useSyncExternalStore(subscribe, () => currentApi);
