import { create } from 'zustand';
import { persist } from 'zustand/middleware';
import {
  createMarketFilterSettings,
  type MarketFilterSettings,
} from '../../../shared/market-parts/filters/market-filter';
import {
  DEFAULT_OPTION_FLOW_FILTER_SETTINGS,
  OPTION_FLOW_FILTER_SETTINGS_SCHEMA_VERSION,
  type OptionFlowFilterSettings,
} from '../alerts/filter-alerts';

interface OptionFlowSettings extends MarketFilterSettings {
  filterSettings: OptionFlowFilterSettings;
  updateFilterSettings: (patch: Partial<OptionFlowFilterSettings>) => void;
}

/** What the page remembers. Settings of another version are not taken. */
export const useOptionFlowSettings = create<OptionFlowSettings>()(
  persist(
    (set) => ({
      ...createMarketFilterSettings(set),
      filterSettings: DEFAULT_OPTION_FLOW_FILTER_SETTINGS,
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
