import type { UnsavedCopy } from './unsaved-copies';

/** The tabs of a window as they were shown last, for a start while the service doesn't answer. */
export interface KeptDesk {
  read(): readonly UnsavedCopy[];
  write(tabs: readonly UnsavedCopy[]): void;
}

const STORAGE_PREFIX = 'quorvane-tarvik-last-desk';

/** Each window has its own: what it remembers of a tab in another one is old. */
export function storeKeptDesk(readUserId: () => string, detachedTabId: string | null): KeptDesk {
  const readKey = () => `${STORAGE_PREFIX}:${readUserId()}:${detachedTabId ?? 'main'}`;
  return {
    read() {
      try {
        const tabs: unknown = JSON.parse(localStorage.getItem(readKey()) ?? '[]');
        return Array.isArray(tabs) ? tabs.filter(isWhole) : [];
      } catch {
        return [];
      }
    },
    write(tabs) {
      try {
        localStorage.setItem(readKey(), JSON.stringify(tabs));
      } catch {
        // Without room for it the service remains the only place.
      }
    },
  };
}

function isWhole(value: unknown): value is UnsavedCopy {
  const { bases, layout } = (value ?? {}) as Partial<UnsavedCopy>;
  return Array.isArray(bases) && typeof layout?.id === 'string' && Array.isArray(layout.widgets);
}
