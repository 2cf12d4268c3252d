import { createContext, use } from 'react';
import type { WatchlistTarget, WatchMode } from './watch-identity';

export type SymbolSelection = { productUnd: string; expiration: string };
export type SymbolSelectHandler = (selection: SymbolSelection) => void;

/** Where a page's own product selector says that it takes the products chosen in the global search. */
export const RegistrationContext = createContext<{
  register: (id: string, handler: SymbolSelectHandler) => void;
  unregister: (id: string) => void;
} | null>(null);

export const HandlerContext = createContext<SymbolSelectHandler | null>(null);

/** Takes a product for the page on the screen; null where no page asked for it. */
export const useDesktopSymbolSelectHandler = (): SymbolSelectHandler | null => use(HandlerContext);

/** What the rows of an open search need to add a month to the watchlist or take it out. */
export type SymbolFilterWatchlist = {
  symbolIds: ReadonlySet<string>;
  pendingIds: ReadonlySet<string>;
  toggle: (target: WatchlistTarget, expiration: string, mode: WatchMode) => void;
};

export const SymbolFilterWatchlistContext = createContext<SymbolFilterWatchlist | null>(null);

export const useSymbolFilterWatchlist = (): SymbolFilterWatchlist | null => use(SymbolFilterWatchlistContext);
