/*
 * Joins the options for sectors, exchanges and watched products with the rules for switching
 * between them. The selections belong to the caller and are changed through its callbacks; the
 * only state kept here is whether the watchlist is expanded. Sector and exchange exclude each
 * other: choosing one clears the other.
 */
import { useMemo, useState } from 'react';
import {
  buildCollapsibleWatchlistOptions,
  WATCHLIST_COLLAPSE_TOGGLE_OPTION_VALUE,
  WATCHLIST_VISIBLE_OPTION_LIMIT,
  type WatchlistProductOption,
} from '../../watchlist/watchlist-options';
import type { MarketFilterTab } from './market-filter';
import { useFilterData } from './use-filter-data';

export interface MarketFilterTabsOptions {
  activeTab: MarketFilterTab;
  onActiveTabChange: (tab: MarketFilterTab) => void;
  selectedSector: string;
  onSectorChange: (value: string) => void;
  selectedExchange: string;
  onExchangeChange: (value: string) => void;
  selectedWatchlistProduct?: string;
  onWatchlistProductChange?: (value: string) => void;
  watchlistOptions?: readonly WatchlistProductOption[];
  watchlistVisibleOptionLimit?: number;
}

/**
 * One shared array, so that a caller without products does not give `useMemo` a new dependency at
 * each render.
 */
const NO_OPTIONS: readonly WatchlistProductOption[] = [];

/** What the tabs of sectors, exchanges and watched products offer, and what a click on them does. */
export function useMarketFilterTabs({
  activeTab,
  onActiveTabChange,
  selectedSector,
  onSectorChange,
  selectedExchange,
  onExchangeChange,
  selectedWatchlistProduct = '',
  onWatchlistProductChange,
  watchlistOptions: products = NO_OPTIONS,
  watchlistVisibleOptionLimit = WATCHLIST_VISIBLE_OPTION_LIMIT,
}: MarketFilterTabsOptions) {
  const sectors = useFilterData({ type: 'sector' });
  const exchanges = useFilterData({ type: 'exchange' });
  const [expanded, setExpanded] = useState(false);
  // Leaving the watchlist folds it again, so it opens collapsed next time. Setting state during
  // render makes React render again at once; the `expanded` check ends the loop.
  if (expanded && activeTab !== 'watchlist') setExpanded(false);

  const watchlistOptions = useMemo(
    () =>
      buildCollapsibleWatchlistOptions({
        options: products,
        selectedValue: selectedWatchlistProduct,
        expanded,
        visibleOptionLimit: watchlistVisibleOptionLimit,
      }),
    [products, selectedWatchlistProduct, expanded, watchlistVisibleOptionLimit],
  );

  // Both helpers call back only if there is something to clear, which spares the caller needless
  // updates.
  const clearSector = () => selectedSector !== '' && onSectorChange('');
  const clearExchange = () => selectedExchange !== '' && onExchangeChange('');

  function onTabChange(tab: MarketFilterTab): void {
    if (tab === activeTab) return;
    // Clears the filters of the tabs being left. From sector to exchange, the sector goes and the
    // exchange stays; to the watchlist, both go. The watched product is never cleared here.
    if (tab !== 'exchange') clearExchange();
    if (tab !== 'sector') clearSector();
    onActiveTabChange(tab);
  }

  function onOptionChange(value: string): void {
    if (activeTab === 'sector') {
      // A second click on the selected option takes it off: with "A" selected, clicking "A" passes
      // '' and clicking "B" passes "B".
      const next = value === selectedSector ? '' : value;
      onSectorChange(next);
      // Taking a sector off leaves the exchange alone; only a new choice replaces it.
      if (next) clearExchange();
    } else if (activeTab === 'exchange') {
      const next = value === selectedExchange ? '' : value;
      onExchangeChange(next);
      if (next) clearSector();
    } else if (value === WATCHLIST_COLLAPSE_TOGGLE_OPTION_VALUE) setExpanded(!expanded);
    else onWatchlistProductChange?.(value);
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
