import { useQueryClient } from '@tanstack/react-query';
import { CheckIcon, OctagonXIcon } from 'lucide-react';
import { useMemo } from 'react';
import { toast } from '@/components/toast/toast';
import { isFateUnknown } from '@/http/client/api-error';
import type { WatchlistSnapshot } from '@/http/watchlist/watchlist-contract';
import {
  type NewWatchlistItem,
  type WatchlistItemUpdates,
  watchlistMutations,
} from '@/http/watchlist/watchlist-queries';
import {
  appendItem,
  isBeingAdded,
  removeSnapshotItem,
  reorderSnapshotItems,
  setItemId,
  updateSnapshotItem,
} from '../model/snapshot-edits';
import { editWatchlist, type WatchlistEdit } from './edit-queue';
import { readWatchlistUserId, useWatchlistUserId } from './use-watchlist-snapshot';

interface Callbacks {
  /** Called with success and failure alike. */
  readonly onSettled?: () => void;
}

const refuse = (message: string) => toast(message, { icon: <OctagonXIcon className="size-4" /> });

/** Items by their symbols: while one is being added its id changes. */
function inOrder(symbols: readonly string[]) {
  return (snapshot: WatchlistSnapshot): WatchlistSnapshot => {
    const ids = new Map(snapshot.items.map(({ id, symbol }) => [symbol, id]));
    return reorderSnapshotItems(
      snapshot,
      symbols.flatMap((symbol) => ids.get(symbol) ?? []),
    );
  };
}

/** Changes to the user's list: on the screen at once, and taken back with a notice when the service refuses. */
export function useWatchlistMutations() {
  const client = useQueryClient();
  const userId = useWatchlistUserId();
  return useMemo(() => {
    const isSignedIn = () => readWatchlistUserId() === userId;
    const start = <Answer,>(edit: WatchlistEdit<Answer>, failure: string, { onSettled }: Callbacks = {}) =>
      editWatchlist(client, userId, {
        ...edit,
        // Behind slow ones its turn may come when somebody else has signed in: it is not meant for his list.
        send: async (snapshot) => {
          if (!isSignedIn()) throw new Error('账号已切换');
          return edit.send(snapshot);
        },
      })
        .then(
          () => true,
          (error: unknown) => {
            if (isSignedIn()) refuse(isFateUnknown(error) ? '结果未知，正在重新加载自选' : failure);
            return false;
          },
        )
        .finally(onSettled);

    return {
      addItem(payload: { groupId: number; item: NewWatchlistItem }, callbacks?: Callbacks): void {
        const { groupId, item } = payload;
        const edit: WatchlistEdit<{ itemId: number }> = {
          apply: (snapshot) => appendItem(snapshot, groupId, item),
          send: () => watchlistMutations.addItem(payload),
          complete: (snapshot, { itemId }) => setItemId(snapshot, item.symbol, itemId),
        };
        void start(edit, '添加失败', callbacks);
      },
      removeItem(payload: { groupId: number; symbol: string }, callbacks?: Callbacks): void {
        const edit: WatchlistEdit<unknown> = {
          apply: (snapshot) => removeSnapshotItem(snapshot, payload.symbol),
          send: () => watchlistMutations.removeItem(payload),
        };
        void start(edit, '删除失败', callbacks);
      },
      updateItem(
        payload: { groupId: number; symbol: string; updates: WatchlistItemUpdates },
        callbacks?: Callbacks,
      ): void {
        const edit: WatchlistEdit<unknown> = {
          apply: (snapshot) => updateSnapshotItem(snapshot, payload.symbol, payload.updates),
          send: () => watchlistMutations.updateItem(payload),
        };
        void start(edit, '切换到期月失败', callbacks);
      },
      /** Funds are in the list but in no row: they are sent along, or they would come to lie among the others. */
      async reorderItems(payload: { groupId: number; symbols: readonly string[] }, callbacks?: Callbacks) {
        const edit: WatchlistEdit<unknown> = {
          apply: inOrder(payload.symbols),
          send: ({ items }) =>
            watchlistMutations.reorderItems({
              groupId: payload.groupId,
              updates: items
                .filter((item) => !isBeingAdded(item))
                .map(({ id, sort_order }) => ({ id, sort_order })),
            }),
        };
        const isDone = await start(edit, '排序更新失败，已回退', callbacks);
        if (isDone) toast('排序已更新', { icon: <CheckIcon className="size-4" /> });
      },
    };
  }, [client, userId]);
}
