import { useMemo } from 'react';
import { buildExpirationSwitchUpdates } from '../model/expiration-options';
import type { WatchlistRow, WatchMode } from '../model/watchlist-row';
import { useWatchlistMutations } from './use-watchlist-mutations';

/** What the menu of a row does. */
export function useWatchlistItemActions() {
  const { updateItem, removeItem } = useWatchlistMutations();
  return useMemo(
    () => ({
      changeExpiration(row: WatchlistRow, exp: string, watchMode: WatchMode) {
        const updates = buildExpirationSwitchUpdates(row, exp, watchMode);
        if (updates.symbol !== row.symbol) updateItem(row.symbol, updates);
      },
      removeRow: ({ symbol }: WatchlistRow) => removeItem(symbol),
    }),
    [updateItem, removeItem],
  );
}
