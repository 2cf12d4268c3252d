import { useMemo } from 'react';
import { useProductProfiles } from '../../products/product-runtime';
import { useWatchlist } from '../../watchlist/account-watchlist';
import { buildWatchlistProductFilterOptions } from '../../watchlist/watchlist-options';
import type { MarketFilterSettings } from './market-filter';
import { useMarketFilterTabs } from './use-market-filter-tabs';

/** The filter tabs with the products of the user's own watchlist. */
export function useProductMarketFilterTabs(settings: MarketFilterSettings) {
  const { items } = useWatchlist();
  const profiles = useProductProfiles();
  const watchlistOptions = useMemo(
    () => buildWatchlistProductFilterOptions(items, profiles),
    [items, profiles],
  );
  return useMarketFilterTabs(settings, watchlistOptions);
}
