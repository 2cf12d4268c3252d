/*
 * Adds a symbol to the watchlist or takes it out, by the state that the caller passes in. A
 * signed-out user gets a message and no edit is tried; a rejected edit ends in a message too and
 * is not passed on.
 */
import { toast } from '@/components/toast/toast';
import type { NewWatchlistItem } from '@/http/watchlist/watchlist-queries';
import { tellWatchlistFailure } from '../watchlist/tell-watchlist-failure';

export type WatchlistEdits = {
  isAuthenticated: boolean;
  addWatchlistItem: (item: NewWatchlistItem) => Promise<unknown>;
  removeWatchlistItem: (symbol: string) => Promise<unknown>;
};

export type WatchlistToggle = NewWatchlistItem & { isWatched: boolean };

/** Follows a symbol, or no longer; says itself when that fails. */
export async function toggleWatchlistEntry(
  { isAuthenticated, addWatchlistItem, removeWatchlistItem }: WatchlistEdits,
  { isWatched, ...item }: WatchlistToggle,
): Promise<void> {
  if (!isAuthenticated) {
    toast.error('请先登录', { description: '登录后才能使用关注功能' });
    return;
  }
  try {
    // Awaited inside the try, or a rejection would miss the catch.
    await (isWatched ? removeWatchlistItem(item.symbol) : addWatchlistItem(item));
  } catch (error) {
    tellWatchlistFailure(error, '操作失败');
  }
}
