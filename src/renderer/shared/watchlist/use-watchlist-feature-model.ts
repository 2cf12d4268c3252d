import { useMemo } from 'react';
import { useWatchlist } from './account-watchlist';
import { useSymbolFilterData } from './use-symbol-filter-data';

/** Everything that a watchlist panel and its header need. */
export function useWatchlistFeatureModel() {
  const watchlist = useWatchlist();
  const symbolFilterData = useSymbolFilterData();
  return useMemo(
    () => ({
      ...watchlist,
      profiles: symbolFilterData.profiles,
      isAuthenticated: symbolFilterData.isAuthenticated,
      symbolFilterData,
      addDisabled: !watchlist.isReady,
      addDisabledTitle: watchlist.error ?? '自选列表加载中',
    }),
    [watchlist, symbolFilterData],
  );
}
