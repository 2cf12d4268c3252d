import { queryOptions } from '@tanstack/react-query';
import { http } from '../client/api-client';
import { SERVICE_PATHS, type WatchlistItem, type WatchlistSnapshot } from '../client/service-contract';

export type NewWatchlistItem = Pick<WatchlistItem, 'symbol' | 'exchange' | 'name' | 'sector'>;
export type WatchlistItemUpdates = Partial<Pick<WatchlistItem, 'symbol' | 'name'>>;

export const watchlistKeys = {
  snapshot: (userId: string) => ['watchlist', 'snapshot', userId] as const,
};

export const watchlistQueries = {
  snapshot: (userId: string) =>
    queryOptions({
      queryKey: watchlistKeys.snapshot(userId),
      queryFn: () => http<WatchlistSnapshot>({ path: SERVICE_PATHS.watchlist }),
    }),
};

const { watchlistItems, watchlistOrder } = SERVICE_PATHS;

export const watchlistMutations = {
  addItem: (body: { groupId: number; item: NewWatchlistItem }) =>
    http<{ itemId: number }>({ path: watchlistItems, method: 'POST', body }),
  removeItem: (body: { groupId: number; symbol: string }) =>
    http({ path: watchlistItems, method: 'DELETE', body }),
  updateItem: (body: { groupId: number; symbol: string; updates: WatchlistItemUpdates }) =>
    http({ path: watchlistItems, method: 'PUT', body }),
  reorderItems: (body: { groupId: number; updates: Pick<WatchlistItem, 'id' | 'sort_order'>[] }) =>
    http({ path: watchlistOrder, method: 'PUT', body }),
};
