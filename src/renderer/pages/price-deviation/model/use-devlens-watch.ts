import { useCallback, useEffect, useState } from 'react';

const WATCH_STORAGE_KEY = 'devlens:watch-ids';

export function readWatchIds(): string[] {
  try {
    const ids: unknown = JSON.parse(localStorage.getItem(WATCH_STORAGE_KEY) ?? '[]');
    return Array.isArray(ids) && ids.every((id) => typeof id === 'string') ? ids : [];
  } catch {
    return [];
  }
}

function writeWatchIds(ids: readonly string[]): void {
  try {
    localStorage.setItem(WATCH_STORAGE_KEY, JSON.stringify(ids));
  } catch {
    // A full storage forgets the stars with the window.
  }
}

/** The events that the user has starred, also those that the feed no longer has. */
export function useDevlensWatch() {
  const [watchIds, setWatchIds] = useState<readonly string[]>([]);
  useEffect(() => setWatchIds(readWatchIds()), []);
  const toggleWatch = useCallback((id: string) => {
    setWatchIds((ids) => {
      const next = ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id];
      writeWatchIds(next);
      return next;
    });
  }, []);
  return { watchIds, toggleWatch };
}
