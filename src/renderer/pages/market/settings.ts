import { create } from 'zustand';
import { persist } from 'zustand/middleware';
import type { MarketContentView } from '../../ground/navigation/page-paths';
import {
  DEFAULT_MARKET_FILTER_STATE,
  EMPTY_NAME_CALENDAR,
  type MarketFilterState,
  type MarketFilterTab,
  type NameCalendarState,
  setMarketCalendar,
  setMarketFilterActiveTab,
  setMarketFilterExchange,
  setMarketFilterSector,
  setMarketFilterWatchlistProduct,
  setMarketNameFilters,
  withClearedNameCalendar,
} from '../../shared/market-parts/filters/market-filter';
import {
  EMPTY_MARKET_METRIC_RANGE,
  type MarketMetricField,
  type MarketMetricFilters,
} from './filters/metric-fields';
import { createDefaultMarketMetricFilters } from './filters/metric-filters';

export interface MarketSorting {
  field: string;
  order: 'ascend' | 'descend';
}

export interface MarketSettings extends MarketFilterState, NameCalendarState {
  nightTradingOnly: boolean;
  showOverseas: boolean;
  sorting: MarketSorting | null;
  contentView: MarketContentView;
  metricFilters: MarketMetricFilters;
}

export const MARKET_SETTINGS_DEFAULTS: MarketSettings = {
  ...DEFAULT_MARKET_FILTER_STATE,
  ...EMPTY_NAME_CALENDAR,
  nightTradingOnly: false,
  showOverseas: true,
  sorting: null,
  contentView: 'table',
  metricFilters: createDefaultMarketMetricFilters(),
};

interface MarketSettingsActions {
  setActiveTab: (tab: MarketFilterTab) => void;
  /** Choosing what is chosen already goes back to all; so do the next two. */
  setSelectedSector: (value: string) => void;
  setSelectedExchange: (value: string) => void;
  setSelectedWatchlistProduct: (value: string) => void;
  setNameFilters: (names: string[] | null) => void;
  setCalendar: (date: string | null, products: string[]) => void;
  setNightTradingOnly: (only: boolean) => void;
  setShowOverseas: (show: boolean) => void;
  setSorting: (sorting: MarketSorting | null) => void;
  setContentView: (view: MarketContentView) => void;
  setMetricFilters: (filters: MarketMetricFilters) => void;
  clearMetricFilterField: (field: MarketMetricField) => void;
  resetMetricFilters: () => void;
}

const other = (value: string, current: string) => (value === current ? '' : value);

/** What the market page remembers. */
export const useMarketSettings = create<MarketSettings & MarketSettingsActions>()(
  persist(
    (set) => ({
      ...MARKET_SETTINGS_DEFAULTS,
      setActiveTab: (tab) => set((state) => withClearedNameCalendar(setMarketFilterActiveTab(state, tab))),
      setSelectedSector: (value) =>
        set((state) =>
          withClearedNameCalendar(setMarketFilterSector(state, other(value, state.selectedSector))),
        ),
      setSelectedExchange: (value) =>
        set((state) =>
          withClearedNameCalendar(setMarketFilterExchange(state, other(value, state.selectedExchange))),
        ),
      setSelectedWatchlistProduct: (value) =>
        set((state) =>
          withClearedNameCalendar(
            setMarketFilterWatchlistProduct(state, other(value, state.selectedWatchlistProduct)),
          ),
        ),
      setNameFilters: (names) => set((state) => setMarketNameFilters(state, names)),
      setCalendar: (date, products) => set((state) => setMarketCalendar(state, date, products)),
      // A choice among other products would go on hiding what comes in.
      setNightTradingOnly: (nightTradingOnly) => set({ nightTradingOnly, nameFilters: null }),
      setShowOverseas: (showOverseas) => set({ showOverseas, nameFilters: null }),
      setSorting: (sorting) => set({ sorting }),
      setContentView: (contentView) => set({ contentView }),
      setMetricFilters: (metricFilters) => set({ metricFilters }),
      clearMetricFilterField: (field) =>
        set(({ metricFilters }) => ({
          metricFilters: { ...metricFilters, [field]: { ...EMPTY_MARKET_METRIC_RANGE } },
        })),
      resetMetricFilters: () => set({ metricFilters: createDefaultMarketMetricFilters() }),
    }),
    {
      name: 'quorvane-tarvik-market-settings',
      version: 1,
      migrate: (stored) => {
        const { nameFilters, ...kept } = stored as MarketSettings;
        const isList = Array.isArray(nameFilters) && nameFilters.length > 0;
        return { ...kept, nameFilters: isList ? nameFilters : null } as MarketSettings &
          MarketSettingsActions;
      },
      merge: (stored, current) => {
        const kept = (stored ?? {}) as Partial<MarketSettings>;
        return {
          ...current,
          ...kept,
          metricFilters: { ...createDefaultMarketMetricFilters(), ...kept.metricFilters },
        };
      },
    },
  ),
);
