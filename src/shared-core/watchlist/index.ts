export {
  type AdjacentEntryOptions,
  pickAdjacentWatchlistEntry,
  resolveWatchlistEntries,
  resolveWatchlistEntry,
  toWatchlistRouteCode,
  type WatchlistEntry,
  type WatchlistItemLike,
} from './watchlist-entry';
export {
  buildCollapsibleWatchlistOptions,
  buildWatchlistProductFilterOptions,
  WATCHLIST_COLLAPSE_TOGGLE_OPTION_VALUE,
  WATCHLIST_VISIBLE_OPTION_LIMIT,
  type WatchlistProductOption,
} from './watchlist-options';
