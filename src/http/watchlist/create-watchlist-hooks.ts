// biome-ignore-all lint/correctness/noComponentHookFactories: called once, as modules load
import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useMemo } from 'react';
import type { WatchlistItem } from './watchlist-contract';
import {
  type NewWatchlistItem,
  type WatchlistItemUpdates,
  watchlistKeys,
  watchlistMutations,
  watchlistQueries,
} from './watchlist-queries';

interface AccountState {
  readonly user: { readonly id: string | number } | null;
  readonly isAuthenticated: boolean;
}

interface WatchlistHooksDeps {
  useAuthStore: <T>(selector: (state: AccountState) => T) => T;
  /** Called when the list at the service may be another. */
  onEdited?: (userId: string) => void;
}

const NO_ITEMS: WatchlistItem[] = [];

/** The signed-in user's watchlist for whoever needs to know or change it. */
export function createWatchlistHooks({ useAuthStore, onEdited }: WatchlistHooksDeps) {
  function useWatchlist() {
    const userId = useAuthStore((state) => String(state.user?.id ?? ''));
    const isAuthenticated = useAuthStore((state) => state.isAuthenticated);
    const queryClient = useQueryClient();
    const enabled = isAuthenticated && userId !== '';
    const { data, isPending, isError } = useQuery({ ...watchlistQueries.snapshot(userId), enabled });
    const items = data?.items ?? NO_ITEMS;
    const groupId = data?.group?.id;

    const edits = useMemo(() => {
      const refetch = async () => {
        if (userId) await queryClient.invalidateQueries({ queryKey: watchlistKeys.snapshot(userId) });
      };
      const edit = async (send: (group: number) => Promise<unknown>) => {
        if (groupId === undefined) throw new Error('自选列表尚未就绪');
        try {
          await send(groupId);
        } finally {
          // Without an answer only the list itself tells whether it was changed.
          void refetch();
          onEdited?.(userId);
        }
      };
      return {
        refetch,
        /** Asks the service whether a symbol is in the list, after a change whose answer was lost. */
        isListed: async (symbol: string) => {
          const list = await queryClient.fetchQuery({ ...watchlistQueries.snapshot(userId), staleTime: 0 });
          return list.items.some((item) => item.symbol === symbol);
        },
        addItem: (item: NewWatchlistItem) =>
          edit((group) => watchlistMutations.addItem({ groupId: group, item })),
        removeItem: (symbol: string) =>
          edit((group) => watchlistMutations.removeItem({ groupId: group, symbol })),
        updateItem: (symbol: string, updates: WatchlistItemUpdates) =>
          edit((group) => watchlistMutations.updateItem({ groupId: group, symbol, updates })),
        reorderItems: (nextItems: readonly Pick<WatchlistItem, 'id'>[]) =>
          edit((group) =>
            watchlistMutations.reorderItems({
              groupId: group,
              // An item that is still being added has no id of the service's yet.
              updates: nextItems
                .map(({ id }, index) => ({ id, sort_order: index }))
                .filter(({ id }) => id > 0),
            }),
          ),
      };
    }, [queryClient, userId, groupId]);

    return useMemo(() => {
      const symbols = items.map((item) => item.symbol);
      const known = new Set(symbols);
      return {
        ...edits,
        items,
        symbols,
        hasSymbol: (symbol: string) => known.has(symbol),
        isLoading: isAuthenticated && isPending,
        isReady: isAuthenticated && groupId !== undefined && !isError,
        error: isAuthenticated && isError ? '加载自选失败' : null,
      };
    }, [edits, items, isAuthenticated, isPending, isError, groupId]);
  }

  return { useWatchlist };
}
