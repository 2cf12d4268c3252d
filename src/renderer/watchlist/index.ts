export { useWatchlist } from './account-watchlist';
export { useSymbolFilterData } from './use-symbol-filter-data';
export { useWatchlistFeatureModel } from './use-watchlist-feature-model';
