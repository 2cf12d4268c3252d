import { queryOptions } from '@tanstack/react-query';
import { SECOND_MS } from '@/shared-core/clock';
import { readFields, readList, toFigureOrNull, toTextOrNull } from '@/shared-core/records';
import { http } from '../client/api-client';
import { WATCHLIST_PATHS, type WatchlistItem, type WatchlistSnapshot } from './watchlist-contract';

export type NewWatchlistItem = Pick<WatchlistItem, 'symbol' | 'exchange' | 'name' | 'sector'>;
export type WatchlistItemUpdates = Partial<Pick<WatchlistItem, 'symbol' | 'name'>>;

const FAILED_RETRY_MS = 15 * SECOND_MS;

export const watchlistKeys = {
  snapshot: (userId: string) => ['watchlist', 'snapshot', userId] as const,
};

const TEXTS = ['exchange', 'sector', 'created_at', 'updated_at'] as const satisfies (keyof WatchlistItem)[];

/** An item without its symbol or the id by which it is edited is none. */
const readItems = (items: unknown): WatchlistItem[] =>
  readList(items, (item) => {
    const symbol = toTextOrNull(item.symbol);
    if (symbol === null || toTextOrNull(item.id) === null) return null;
    return {
      ...(item as unknown as WatchlistItem),
      ...readFields(item, TEXTS, (value) => toTextOrNull(value) ?? ''),
      symbol,
      name: toTextOrNull(item.name) ?? symbol,
      sort_order: toFigureOrNull(item.sort_order) ?? 0,
    };
  });

export const watchlistQueries = {
  snapshot: (userId: string) =>
    queryOptions({
      queryKey: watchlistKeys.snapshot(userId),
      queryFn: async (): Promise<WatchlistSnapshot> => {
        const { group, items } = await http<WatchlistSnapshot>({ path: WATCHLIST_PATHS.watchlist });
        return { group: toTextOrNull(group?.id) === null ? null : group, items: readItems(items) };
      },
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
