// biome-ignore-all lint/correctness/noComponentHookFactories: called once, as modules load
import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useMemo } from 'react';
import { isFateUnknown } from '../client/api-error';
import { editWatchlist, type WatchlistEdit } from './edit-queue';
import {
  appendItem,
  isBeingAdded,
  removeSnapshotItem,
  reorderSnapshotItems,
  setItemId,
  updateSnapshotItem,
} from './snapshot-edits';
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
  useAuthStore: (<T>(selector: (state: AccountState) => T) => T) & { getState: () => AccountState };
  /** Called when the list at the service may be another. */
  onEdited?: (userId: string) => void;
}

const NO_ITEMS: WatchlistItem[] = [];

const userIdOf = ({ user }: AccountState) => String(user?.id ?? '');

/**
 * The signed-in user's watchlist for whoever needs to know or change it. Edits are shown at once, and rejected when the
 * service refuses.
 */
export function createWatchlistHooks({ useAuthStore, onEdited }: WatchlistHooksDeps) {
  function useWatchlist() {
    const userId = useAuthStore(userIdOf);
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
      const edit = async <Answer>(make: (groupId: number) => WatchlistEdit<Answer>) => {
        if (groupId === undefined) throw new Error('自选列表尚未就绪');
        const { send, ...shown } = make(groupId);
        const sendAsUser: typeof send = async (snapshot) => {
          // Behind slow ones its turn may come when somebody else has signed in: it is not meant for his list.
          if (userIdOf(useAuthStore.getState()) !== userId) throw new Error('账号已切换');
          return send(snapshot);
        };
        return editWatchlist(queryClient, userId, { ...shown, send: sendAsUser }, onEdited);
      };
      /** Asks the service whether a symbol is in the list, after a change whose answer was lost. */
      const isListed = async (symbol: string) => {
        const list = await queryClient.fetchQuery({ ...watchlistQueries.snapshot(userId), staleTime: 0 });
        return list.items.some((item) => item.symbol === symbol);
      };
      return {
        refetch,
        isListed,
        addItem: (item: NewWatchlistItem) =>
          edit<{ itemId: number }>((group) => ({
            apply: (snapshot) => appendItem(snapshot, group, item),
            send: () => watchlistMutations.addItem({ groupId: group, item }),
            complete: (snapshot, { itemId }) => setItemId(snapshot, item.symbol, itemId),
          })),
        removeItem: (symbol: string) =>
          edit((group) => ({
            apply: (snapshot) => removeSnapshotItem(snapshot, symbol),
            send: () =>
              watchlistMutations.removeItem({ groupId: group, symbol }).catch(async (error: unknown) => {
                // Another terminal may have removed it, or the browser has sent the request twice.
                if (isFateUnknown(error) || (await isListed(symbol).catch(() => true))) throw error;
              }),
          })),
        updateItem: (symbol: string, updates: WatchlistItemUpdates) =>
          edit((group) => ({
            apply: (snapshot) => updateSnapshotItem(snapshot, symbol, updates),
            send: () => watchlistMutations.updateItem({ groupId: group, symbol, updates }),
          })),
        /** Items that aren't named are sent along, or they would come to lie among the others. */
        reorderItems: (nextItems: readonly Pick<WatchlistItem, 'symbol'>[]) =>
          edit((group) => ({
            apply: (snapshot) =>
              reorderSnapshotItems(
                snapshot,
                nextItems.map(({ symbol }) => symbol),
              ),
            send: ({ items }) =>
              watchlistMutations.reorderItems({
                groupId: group,
                updates: items
                  .filter((item) => !isBeingAdded(item))
                  .map(({ id, sort_order }) => ({ id, sort_order })),
              }),
          })),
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
