import type { LayoutRecord } from '@/http/workspace/workspace-contract';

/** A tab with changes that the service may not have, and what of this window's the service may hold instead. */
export interface UnsavedCopy {
  readonly bases: readonly string[];
  readonly layout: LayoutRecord;
}

/**
 * What a save is about to bring to the service, kept on this computer until it is there: an outage may outlast
 * the window.
 */
export interface UnsavedCopies {
  read(tabId: string): UnsavedCopy | null;
  write(tabId: string, copy: UnsavedCopy): void;
  remove(tabId: string): void;
}

const STORAGE_PREFIX = 'quorvane-tarvik-unsaved-tab';

/** One entry for each tab: windows never write to the same one. */
export function storeUnsavedCopies(readUserId: () => string): UnsavedCopies {
  const keyOf = (tabId: string) => `${STORAGE_PREFIX}:${readUserId()}:${tabId}`;
  return {
    read(tabId) {
      try {
        const copy = JSON.parse(localStorage.getItem(keyOf(tabId)) ?? 'null') as UnsavedCopy | null;
        const isWhole = Array.isArray(copy?.layout?.widgets) && Array.isArray(copy.bases);
        return isWhole && copy.layout.id === tabId ? copy : null;
      } catch {
        return null;
      }
    },
    write(tabId, copy) {
      try {
        localStorage.setItem(keyOf(tabId), JSON.stringify(copy));
      } catch {
        // Without room for it the service remains the only place.
      }
    },
    remove: (tabId) => localStorage.removeItem(keyOf(tabId)),
  };
}
