import { useEffect, useMemo } from 'react';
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
  const { activeTab, selectedWatchlistProduct: chosen, setSelectedWatchlistProduct } = settings;
  const isGone = chosen !== '' && items.length > 0 && !watchlistOptions.some(({ value }) => value === chosen);
  useEffect(() => {
    // It would empty the page with no chip lit, for the next account, too.
    if (isGone && activeTab === 'watchlist') setSelectedWatchlistProduct('');
  }, [isGone, activeTab, setSelectedWatchlistProduct]);
  return useMarketFilterTabs(settings, watchlistOptions);
}
