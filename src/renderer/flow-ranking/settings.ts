/*
 * Holds the ranking's market filter, columns and sorting in a store that is persisted under a
 * fixed name. The market filter setters go through shared functions, while columns and sorting are
 * replaced whole. When stored settings are read back they are laid over the defaults, except for
 * the columns, which are merged with the present list.
 */
import { create } from 'zustand';
import { persist } from 'zustand/middleware';
import { type ColumnConfigEntry, mergeColumnConfig } from '@/components/column-config/column-list';
import type { DataTableSorting } from '@/components/data-table/table-model';
import {
  DEFAULT_MARKET_FILTER_STATE,
  type MarketFilterState,
  type MarketFilterTab,
  setMarketFilterActiveTab,
  setMarketFilterExchange,
  setMarketFilterSector,
} from '../market-parts/filters/market-filter';
import { getDefaultRankingColumnConfig } from './ranking-columns';

/**
 * Largest volume_value first.
 */
export const FLOW_RANKING_DEFAULT_SORTING: DataTableSorting = [{ id: 'volume_value', desc: true }];

interface FlowRankingSettings extends MarketFilterState {
  columnConfig: ColumnConfigEntry[];
  sorting: DataTableSorting;
  setActiveTab: (tab: MarketFilterTab) => void;
  setSelectedSector: (value: string) => void;
  setSelectedExchange: (value: string) => void;
  setColumnConfig: (columns: ColumnConfigEntry[]) => void;
  setSorting: (sorting: DataTableSorting) => void;
}

/** What the ranking remembers. */
export const useFlowRankingSettings = create<FlowRankingSettings>()(
  persist(
    (set) => ({
      ...DEFAULT_MARKET_FILTER_STATE,
      columnConfig: getDefaultRankingColumnConfig(),
      sorting: FLOW_RANKING_DEFAULT_SORTING,
      // This setter and the next two hand the whole state to a shared function, which decides how
      // a choice changes the filter.
      setActiveTab: (tab) => set((state) => setMarketFilterActiveTab(state, tab)),
      setSelectedSector: (value) => set((state) => setMarketFilterSector(state, value)),
      setSelectedExchange: (value) => set((state) => setMarketFilterExchange(state, value)),
      setColumnConfig: (columnConfig) => set({ columnConfig }),
      setSorting: (sorting) => set({ sorting }),
    }),
    {
      name: 'quorvane-tarvik-flow-ranking-settings',
      // By default persist would lay the stored object over the current one, and the stored column
      // list would win whole.
      merge: (stored, current) => {
        // With nothing stored this is an empty object, and the defaults stand.
        const kept = (stored ?? {}) as Partial<FlowRankingSettings>;
        // A column that came with an update is not in it yet.
        const columnConfig = mergeColumnConfig(current.columnConfig, kept.columnConfig);
        // The order matters: current supplies the setters, which JSON can't hold, and settings
        // missing from storage; the merged columns come last to override the stored list.
        return { ...current, ...kept, columnConfig };
      },
    },
  ),
);
