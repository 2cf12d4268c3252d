import { useMemo } from 'react';
import { useWatchlist } from '../../watchlist/account-watchlist';
import { createWatchlistProductSet } from './market-filter';

/** The products of the user's own watchlist. */
export function useWatchedProducts(): ReadonlySet<string> {
  const { items } = useWatchlist();
  return useMemo(() => createWatchlistProductSet(items), [items]);
}
