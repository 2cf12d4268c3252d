import { queryOptions } from '@tanstack/react-query';
import { SECOND_MS } from '@/shared-core/clock';
import { http } from '../client/api-client';
import { WATCHLIST_PATHS, type WatchlistItem, type WatchlistSnapshot } from './watchlist-contract';

export type NewWatchlistItem = Pick<WatchlistItem, 'symbol' | 'exchange' | 'name' | 'sector'>;
export type WatchlistItemUpdates = Partial<Pick<WatchlistItem, 'symbol' | 'name'>>;

const FAILED_RETRY_MS = 15 * SECOND_MS;

export const watchlistKeys = {
  snapshot: (userId: string) => ['watchlist', 'snapshot', userId] as const,
};

export const watchlistQueries = {
  snapshot: (userId: string) =>
    queryOptions({
      queryKey: watchlistKeys.snapshot(userId),
      queryFn: () => http<WatchlistSnapshot>({ path: WATCHLIST_PATHS.watchlist }),
      // The whole desk hangs on it: it comes back with the service, without a word of the user.
      refetchInterval: ({ state }) => (state.status === 'error' ? FAILED_RETRY_MS : false),
    }),
};

export const watchlistMutations = {
  addItem: (body: { groupId: number; item: NewWatchlistItem }) =>
    http<{ itemId: number }>({ path: WATCHLIST_PATHS.items, method: 'POST', body }),
  removeItem: (body: { groupId: number; symbol: string }) =>
    http({ path: WATCHLIST_PATHS.items, method: 'DELETE', body }),
  updateItem: (body: { groupId: number; symbol: string; updates: WatchlistItemUpdates }) =>
    http({ path: WATCHLIST_PATHS.items, method: 'PUT', body }),
  reorderItems: (body: { groupId: number; updates: Pick<WatchlistItem, 'id' | 'sort_order'>[] }) =>
    http({ path: WATCHLIST_PATHS.order, method: 'PUT', body }),
};
