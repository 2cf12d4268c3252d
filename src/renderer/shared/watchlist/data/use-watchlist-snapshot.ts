import { useQuery } from '@tanstack/react-query';
import type { WatchlistItem } from '@/http/watchlist/watchlist-contract';
import { watchlistQueries } from '@/http/watchlist/watchlist-queries';
import { type AuthState, useAuthStore } from '../../../ground/session/auth-store';

const NO_ITEMS: readonly WatchlistItem[] = [];

const selectUserId = ({ user }: AuthState): string => String(user?.id ?? '');

/** Under which the signed-in user's list is kept; empty for nobody. */
export const useWatchlistUserId = (): string => useAuthStore(selectUserId);
export const readWatchlistUserId = (): string => selectUserId(useAuthStore.getState());

/** The user's list as the service keeps it, edits under way included. */
export function useWatchlistSnapshot() {
  const userId = useWatchlistUserId();
  const isAuthenticated = useAuthStore((state) => state.isAuthenticated);
  const enabled = isAuthenticated && userId !== '';
  const { data, isLoading, isError, refetch } = useQuery({ ...watchlistQueries.snapshot(userId), enabled });
  return {
    items: data?.items ?? NO_ITEMS,
    isAuthenticated,
    isLoading: enabled && isLoading,
    error: enabled && isError ? '加载自选失败' : null,
    refetch,
  };
}
