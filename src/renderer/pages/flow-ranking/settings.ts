/*
 * Keeps the ranking's market filters, column arrangement and sorting in a persisted store. On
 * loading, the merge step lays the stored record over the defaults and then corrects the tab and
 * the columns.
 */
import { create } from 'zustand';
import { persist } from 'zustand/middleware';
import { type ColumnConfigEntry, mergeColumnConfig } from '@/components/column-config/column-list';
import type { DataTableSorting } from '@/components/data-table/table-model';
import {
  createMarketFilterSettings,
  type MarketFilterSettings,
} from '../../shared/market-parts/filters/market-filter';
import { getDefaultRankingColumnConfig } from './ranking-columns';

export const FLOW_RANKING_DEFAULT_SORTING: DataTableSorting = [{ id: 'volume_value', desc: true }];

interface FlowRankingSettings extends MarketFilterSettings {
  columnConfig: ColumnConfigEntry[];
  /** The user who has arranged them; unknown in older records. */
  columnsOf?: string;
  sorting: DataTableSorting;
  setColumnConfig: (columns: ColumnConfigEntry[], userId: string) => void;
  setSorting: (sorting: DataTableSorting) => void;
}

/** What the ranking remembers. */
export const useFlowRankingSettings = create<FlowRankingSettings>()(
  persist(
    (set) => ({
      ...createMarketFilterSettings(set),
      columnConfig: getDefaultRankingColumnConfig(),
      sorting: FLOW_RANKING_DEFAULT_SORTING,
      // Both go in with one call, so the columns are never seen beside the id of the user who
      // arranged others.
      setColumnConfig: (columnConfig, columnsOf) => set({ columnConfig, columnsOf }),
      setSorting: (sorting) => set({ sorting }),
    }),
    {
      name: 'quorvane-tarvik-flow-ranking-settings',
      merge: (stored, current) => {
        // On the first start nothing is stored, and the defaults stand.
        const kept = (stored ?? {}) as Partial<FlowRankingSettings>;
        // A column that came with an update is not in it yet.
        const columnConfig = mergeColumnConfig(current.columnConfig, kept.columnConfig);
        // Its tabs are without the watchlist.
        const activeTab = kept.activeTab === 'exchange' ? 'exchange' : 'sector';
        // The order matters: stored values win over the defaults, and the two corrected ones over
        // the stored. A stored tab other than 'exchange' thus ends as 'sector'.
        return { ...current, ...kept, activeTab, columnConfig };
      },
    },
  ),
);
