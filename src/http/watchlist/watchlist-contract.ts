/** The contracts that a signed-in user keeps an eye on. */
export const WATCHLIST_PATHS = {
  watchlist: 'watchlist',
  items: 'watchlist/items',
  order: 'watchlist/order',
} as const;

export interface WatchlistItem {
  id: number;
  group_id: number;
  /** "M" follows the front month, "M:202509" stays */
  symbol: string;
  exchange: string;
  name: string;
  sector: string;
  sort_order: number;
  created_at: string;
  updated_at: string;
}

/** Answer to `watchlist`. */
export interface WatchlistSnapshot {
  group: { id: number; items?: WatchlistItem[] } | null;
  items: WatchlistItem[];
}
