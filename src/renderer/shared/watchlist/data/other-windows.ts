import type { QueryClient } from '@tanstack/react-query';
import { watchlistKeys } from '@/http/watchlist/watchlist-queries';

const STORAGE_KEY = 'quorvane-tarvik-watchlist-edited';

/** Called when the service has a window's edits: the others then show the same list. */
export function tellOtherWindows(userId: string): void {
  try {
    localStorage.setItem(STORAGE_KEY, JSON.stringify({ userId, at: Date.now() }));
  } catch {
    // They see it with their next load.
  }
}

/** Loads the list anew when another window has edited it; returns the undo. */
export function followOtherWindows(client: QueryClient): () => void {
  const onStorage = ({ key, newValue }: StorageEvent) => {
    if (key !== STORAGE_KEY || newValue === null) return;
    const { userId } = JSON.parse(newValue) as { userId: string };
    void client.invalidateQueries({ queryKey: watchlistKeys.snapshot(userId), exact: true });
  };
  window.addEventListener('storage', onStorage);
  return () => window.removeEventListener('storage', onStorage);
}
