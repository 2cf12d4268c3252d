export { createProductProfileHooks } from './create-product-profile-hooks';
export { createWatchlistHooks } from './create-watchlist-hooks';
export { createStaticSlot, loadStatic, type StaticSlot } from './load-static';
export { marketApi, marketQueries } from './market-queries';
export { type ProductProfileParams, referenceKeys, referenceQueries } from './reference-queries';
export {
  type NewWatchlistItem,
  type WatchlistItemUpdates,
  watchlistKeys,
  watchlistMutations,
  watchlistQueries,
} from './watchlist-queries';
