/*
 * Builds a persisted store for the filters of an overview page. Each call makes a separate store,
 * saved under the given `name`, so two pages need different names to keep their settings apart.
 * The tab, sector, exchange and watchlist setters leave the next state to the shared market filter
 * functions.
 */
import { create } from 'zustand';
import { persist } from 'zustand/middleware';
import {
  DEFAULT_MARKET_FILTER_STATE,
  type MarketFilterState,
  type MarketFilterTab,
  setMarketFilterActiveTab,
  setMarketFilterExchange,
  setMarketFilterSector,
  setMarketFilterWatchlistProduct,
} from '../filters/market-filter';

export interface OverviewFilters extends MarketFilterState {
  nightTradingOnly: boolean;
}

export interface OverviewSettings extends OverviewFilters {
  setActiveTab: (tab: MarketFilterTab) => void;
  setSelectedSector: (value: string) => void;
  setSelectedExchange: (value: string) => void;
  setSelectedWatchlistProduct: (value: string) => void;
  setNightTradingOnly: (only: boolean) => void;
}

/**
 * Takes the fields to merge, or a function that derives them from the current state.
 */
type Change<State> = (change: Partial<State> | ((state: State) => Partial<State>)) => void;

/** What a page with a card for every product remembers, under a name of its own; `own` adds switches of the page. */
export const createOverviewSettings = <Own extends object = object>(
  name: string,
  own?: (set: Change<Own>) => Own,
) =>
  create<OverviewSettings & Own>()(
    persist(
      (set) => {
        // The same `set`, typed for the common part only, since the compiler cannot check partial
        // updates against the open type `Own`.
        const change = set as Change<OverviewSettings>;
        const common: OverviewSettings = {
          ...DEFAULT_MARKET_FILTER_STATE,
          nightTradingOnly: false,
          setActiveTab: (tab) => change((state) => setMarketFilterActiveTab(state, tab)),
          setSelectedSector: (value) => change((state) => setMarketFilterSector(state, value)),
          setSelectedExchange: (value) => change((state) => setMarketFilterExchange(state, value)),
          setSelectedWatchlistProduct: (value) =>
            change((state) => setMarketFilterWatchlistProduct(state, value)),
          setNightTradingOnly: (nightTradingOnly) => change({ nightTradingOnly }),
        };
        // The page's own fields are spread last and win over common ones of the same name; without
        // `own`, nothing is added.
        return { ...common, ...(own?.(set as Change<Own>) as Own) };
      },
      { name, version: 0 },
    ),
  );
