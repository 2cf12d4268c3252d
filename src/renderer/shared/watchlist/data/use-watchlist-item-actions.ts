import { useMemo } from 'react';
import { buildExpirationSwitchUpdates } from '../model/expiration-options';
import type { WatchlistRow, WatchMode } from '../model/watchlist-row';
import { useWatchlistMutations } from './use-watchlist-mutations';

/** What the menu of a row does. */
export function useWatchlistItemActions(groupId: number | undefined) {
  const { updateItem, removeItem } = useWatchlistMutations();
  return useMemo(
    () => ({
      changeExpiration(row: WatchlistRow, exp: string, watchMode: WatchMode) {
        const updates = buildExpirationSwitchUpdates(row, exp, watchMode);
        if (groupId === undefined || updates.symbol === row.symbol) return;
        updateItem({ groupId, symbol: row.symbol, updates });
      },
      removeRow({ symbol }: WatchlistRow) {
        if (groupId !== undefined) removeItem({ groupId, symbol });
      },
    }),
    [groupId, updateItem, removeItem],
  );
}
