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

/** What a page with a card for every product remembers, under a name of its own. */
export const createOverviewSettings = (name: string) =>
  create<OverviewSettings>()(
    persist(
      (set) => ({
        ...DEFAULT_MARKET_FILTER_STATE,
        nightTradingOnly: false,
        setActiveTab: (tab) => set((state) => setMarketFilterActiveTab(state, tab)),
        setSelectedSector: (value) => set((state) => setMarketFilterSector(state, value)),
        setSelectedExchange: (value) => set((state) => setMarketFilterExchange(state, value)),
        setSelectedWatchlistProduct: (value) => set((state) => setMarketFilterWatchlistProduct(state, value)),
        setNightTradingOnly: (nightTradingOnly) => set({ nightTradingOnly }),
      }),
      { name, version: 0 },
    ),
  );
