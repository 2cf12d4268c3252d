import { CheckIcon, OctagonXIcon } from 'lucide-react';
import { useMemo } from 'react';
import { toast } from '@/components/toast/toast';
import { isFateUnknown } from '@/http/client/api-error';
import type { NewWatchlistItem, WatchlistItemUpdates } from '@/http/watchlist/watchlist-queries';
import { useWatchlist } from '../account-watchlist';
import { readWatchlistUserId, useWatchlistUserId } from './use-watchlist-snapshot';

const refuse = (message: string) => toast(message, { icon: <OctagonXIcon className="size-4" /> });

/** Changes to the user's list: on the screen at once, and taken back with a notice when the service refuses. */
export function useWatchlistMutations() {
  const userId = useWatchlistUserId();
  const { addItem, removeItem, updateItem, reorderItems } = useWatchlist();
  return useMemo(() => {
    /** Yields whether it was done. */
    const settle = (edit: Promise<unknown>, failure: string): Promise<boolean> =>
      edit.then(
        () => true,
        (error: unknown) => {
          if (readWatchlistUserId() !== userId) return false;
          refuse(isFateUnknown(error) ? '结果未知，正在重新加载自选' : failure);
          return false;
        },
      );
    return {
      addItem: (item: NewWatchlistItem) => void settle(addItem(item), '添加失败'),
      removeItem: (symbol: string) => void settle(removeItem(symbol), '删除失败'),
      updateItem: (symbol: string, updates: WatchlistItemUpdates) =>
        void settle(updateItem(symbol, updates), '切换到期月失败'),
      async reorderItems(items: Parameters<typeof reorderItems>[0]): Promise<void> {
        const isDone = await settle(reorderItems(items), '排序更新失败，已回退');
        if (isDone) toast('排序已更新', { icon: <CheckIcon className="size-4" /> });
      },
    };
  }, [userId, addItem, removeItem, updateItem, reorderItems]);
}
