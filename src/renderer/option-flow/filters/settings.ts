/*
 * Holds the option flow page's market filter and its own filter settings in one store that zustand
 * writes to the browser's storage. The market setters pass the current state to shared functions
 * and merge what these return. All of it is saved under a single version, so raising that for the
 * filter settings also resets the remembered tab, sector, exchange and product.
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
} from '../../market-parts/filters/market-filter';
import {
  DEFAULT_OPTION_FLOW_FILTER_SETTINGS,
  OPTION_FLOW_FILTER_SETTINGS_SCHEMA_VERSION,
  type OptionFlowFilterSettings,
} from '../alerts/filter-alerts';

interface OptionFlowSettings extends MarketFilterState {
  /**
   * Saved state is merged only at the top level, so a saved object replaces the default one whole;
   * a new field in it needs a higher version.
   */
  filterSettings: OptionFlowFilterSettings;
  setActiveTab: (tab: MarketFilterTab) => void;
  setSelectedSector: (value: string) => void;
  setSelectedExchange: (value: string) => void;
  setSelectedWatchlistProduct: (value: string) => void;
  updateFilterSettings: (patch: Partial<OptionFlowFilterSettings>) => void;
}

/** What the page remembers. Settings of another version are not taken. */
export const useOptionFlowSettings = create<OptionFlowSettings>()(
  persist(
    (set) => ({
      ...DEFAULT_MARKET_FILTER_STATE,
      filterSettings: DEFAULT_OPTION_FLOW_FILTER_SETTINGS,
      setActiveTab: (tab) => set((state) => setMarketFilterActiveTab(state, tab)),
      setSelectedSector: (value) => set((state) => setMarketFilterSector(state, value)),
      setSelectedExchange: (value) => set((state) => setMarketFilterExchange(state, value)),
      setSelectedWatchlistProduct: (value) => set((state) => setMarketFilterWatchlistProduct(state, value)),
      // The version comes last, so a patch cannot change it.
      updateFilterSettings: (patch) =>
        set(({ filterSettings }) => ({
          filterSettings: {
            ...filterSettings,
            ...patch,
            _schemaVersion: OPTION_FLOW_FILTER_SETTINGS_SCHEMA_VERSION,
          },
        })),
    }),
    {
      name: 'quorvane-tarvik-option-flow-settings',
      version: OPTION_FLOW_FILTER_SETTINGS_SCHEMA_VERSION,
    },
  ),
);
