/*
 * Turns the watchlist and its edits into what product rows need: the watched symbols, the chips
 * with a change under way and one toggle. A toggle marks its chip, hands the edit to
 * `toggleWatchlistEntry` and unmarks the chip afterwards. The watched set is not changed here but
 * follows from the items that the source passes in, and rows reach the actions through the
 * context.
 */
import { createContext, use, useCallback, useMemo, useRef, useState } from 'react';
import { watchLoadingKey } from './month-chip';
import { toggleWatchlistEntry, type WatchlistEdits } from './toggle-watchlist-entry';
import {
  buildWatchLabel,
  resolveWatchSymbolId,
  type WatchlistTarget,
  type WatchMode,
} from './watch-identity';

/** What the rows of a product list need to add a month to the watchlist or take it out. */
export type WatchlistActions = {
  watchedSymbols: ReadonlySet<string>;
  /** The chips whose change is on its way. */
  loadingItems: ReadonlyMap<string, true>;
  toggleWatchlistItem: (product: WatchlistTarget, expiration: string, mode: WatchMode) => Promise<void>;
};

export const SymbolFilterWatchlistContext = createContext<WatchlistActions | null>(null);

export function useSymbolFilterWatchlist(): WatchlistActions {
  const actions = use(SymbolFilterWatchlistContext);
  if (!actions) throw new Error('Rows of products stand inside a symbol filter.');
  return actions;
}

type WatchlistSource = WatchlistEdits & { watchlistItems: readonly { symbol: string }[] };

/** The same object until something in it changes, or every star would draw all rows anew. */
export function useWatchlistActions(source: WatchlistSource): WatchlistActions {
  const { watchlistItems } = source;
  const watchedSymbols = useMemo(() => new Set(watchlistItems.map(({ symbol }) => symbol)), [watchlistItems]);
  const [loadingItems, setLoadingItems] = useState<ReadonlyMap<string, true>>(new Map());
  const latest = useRef({ source, watchedSymbols });
  // Renewed on each render, so that the toggle, whose identity stays the same, still reads the
  // newest edits and watched set.
  latest.current = { source, watchedSymbols };

  const toggleWatchlistItem = useCallback<WatchlistActions['toggleWatchlistItem']>(
    async ({ productUnd, productAlias, sector, exchange }, expiration, mode) => {
      const key = watchLoadingKey(productUnd, expiration, mode);
      const symbol = resolveWatchSymbolId(productUnd, expiration, mode);
      // The updater form keeps the marks of other toggles under way, and a new Map is needed for
      // React to notice the change.
      setLoadingItems((loading) => new Map(loading).set(key, true));
      await toggleWatchlistEntry(latest.current.source, {
        symbol,
        name: buildWatchLabel(productAlias, expiration, mode),
        sector,
        exchange,
        isWatched: latest.current.watchedSymbols.has(symbol),
      });
      // Reached after a rejected edit too, since that is reported and not thrown on.
      setLoadingItems((loading) => new Map([...loading].filter(([other]) => other !== key)));
    },
    [],
  );

  return useMemo(
    () => ({ watchedSymbols, loadingItems, toggleWatchlistItem }),
    [watchedSymbols, loadingItems, toggleWatchlistItem],
  );
}
