import { useMemo, useState } from 'react';
import {
  buildCollapsibleWatchlistOptions,
  WATCHLIST_COLLAPSE_TOGGLE_OPTION_VALUE,
  WATCHLIST_VISIBLE_OPTION_LIMIT,
  type WatchlistProductOption,
} from '../../watchlist/watchlist-options';
import type { MarketFilterSettings, MarketFilterTab } from './market-filter';
import { useFilterData } from './use-filter-data';

const NO_OPTIONS: readonly WatchlistProductOption[] = [];

/** What the tabs of sectors, exchanges and watched products offer, and what a click on them does. */
export function useMarketFilterTabs(settings: MarketFilterSettings, products = NO_OPTIONS) {
  const { activeTab, selectedSector, selectedExchange, selectedWatchlistProduct } = settings;
  const sectors = useFilterData({ type: 'sector' });
  const exchanges = useFilterData({ type: 'exchange' });
  const [expanded, setExpanded] = useState(false);
  if (expanded && activeTab !== 'watchlist') setExpanded(false);

  const watchlistOptions = useMemo(
    () =>
      buildCollapsibleWatchlistOptions({
        options: products,
        selectedValue: selectedWatchlistProduct,
        expanded,
        visibleOptionLimit: WATCHLIST_VISIBLE_OPTION_LIMIT,
      }),
    [products, selectedWatchlistProduct, expanded],
  );

  function onTabChange(tab: MarketFilterTab): void {
    if (tab !== activeTab) settings.setActiveTab(tab);
  }

  /** A click on the chosen sector or exchange shows all again. */
  function onOptionChange(value: string): void {
    if (activeTab === 'sector') settings.setSelectedSector(value === selectedSector ? '' : value);
    else if (activeTab === 'exchange') settings.setSelectedExchange(value === selectedExchange ? '' : value);
    else if (value === WATCHLIST_COLLAPSE_TOGGLE_OPTION_VALUE) setExpanded(!expanded);
    else settings.setSelectedWatchlistProduct(value);
  }

  return {
    loading: sectors.loading || exchanges.loading,
    sectorOptions: sectors.options,
    exchangeOptions: exchanges.options,
    watchlistOptions,
    activeTab,
    selectedValue: {
      sector: selectedSector,
      exchange: selectedExchange,
      watchlist: selectedWatchlistProduct,
    }[activeTab],
    onTabChange,
    onOptionChange,
  };
}
