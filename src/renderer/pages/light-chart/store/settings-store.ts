import { createJSONStorage, persist, type StateStorage } from 'zustand/middleware';
import { createStore } from 'zustand/vanilla';
import {
  getDefaultOptionChainColumnConfig,
  normalizeOptionChainColumnConfig,
  type OptionChainColumnConfig,
} from '@/shared-core/quotes/option-chain-columns';
import type { LightChartResolution } from '@/shared-core/series/light-chart-modes';
import {
  DEFAULT_ENABLED_INDICATORS,
  isSeriesStyle,
  type MainSeriesStyles,
  type MainTab,
  normalizeMainTabKey,
  sanitizeEnabledIndicators,
  sanitizeMainSeriesStyleByResolution,
} from './stored-settings';

interface Settings {
  readonly resolution: LightChartResolution;
  readonly enabledIndicators: readonly string[];
  readonly mainSeriesStyleByResolution: MainSeriesStyles;
  readonly showExpectedMoveLines: boolean;
  readonly activeMainTab: MainTab;
  readonly leftActiveSection: string | null;
  readonly expandedSections: readonly string[];
  readonly rightActiveSection: string | null;
  readonly rightSidebarWidth: number;
  readonly optionChainColumnConfig: readonly OptionChainColumnConfig[];
}

export interface LightChartSettingsState extends Settings {
  readonly setResolution: (resolution: LightChartResolution) => void;
  readonly toggleIndicator: (key: string) => void;
  readonly setMainSeriesStyle: (resolution: string, style: string) => void;
  readonly setShowExpectedMoveLines: (on: boolean) => void;
  readonly setActiveMainTab: (tab: string) => void;
  readonly setLeftActiveSection: (section: string | null) => void;
  readonly setExpandedSections: (sections: readonly string[]) => void;
  readonly setRightActiveSection: (section: string | null) => void;
  readonly setRightSidebarWidth: (width: number) => void;
  readonly setOptionChainColumnConfig: (config: unknown) => void;
}

interface SettingsStoreConfig {
  readonly storageName: string;
  readonly storage: () => StateStorage;
  readonly defaultIndicators?: readonly string[];
  readonly defaultResolution?: LightChartResolution;
}

const settingsOf = (state: Settings): Settings => ({
  resolution: state.resolution,
  enabledIndicators: state.enabledIndicators,
  mainSeriesStyleByResolution: state.mainSeriesStyleByResolution,
  showExpectedMoveLines: state.showExpectedMoveLines,
  activeMainTab: state.activeMainTab,
  leftActiveSection: state.leftActiveSection,
  expandedSections: state.expandedSections,
  rightActiveSection: state.rightActiveSection,
  rightSidebarWidth: state.rightSidebarWidth,
  optionChainColumnConfig: state.optionChainColumnConfig,
});

/** What a user has set on a chart page; it outlives the page. */
export const createLightChartSettingsStore = ({
  storageName,
  storage,
  defaultIndicators = DEFAULT_ENABLED_INDICATORS,
  defaultResolution = '1',
}: SettingsStoreConfig) =>
  createStore<LightChartSettingsState>()(
    persist<LightChartSettingsState, [], [], Settings>(
      (set) => ({
        resolution: defaultResolution,
        enabledIndicators: sanitizeEnabledIndicators(defaultIndicators),
        mainSeriesStyleByResolution: sanitizeMainSeriesStyleByResolution(undefined),
        showExpectedMoveLines: false,
        activeMainTab: 'chart',
        leftActiveSection: null,
        expandedSections: ['watchlist'],
        rightActiveSection: null,
        rightSidebarWidth: 380,
        optionChainColumnConfig: getDefaultOptionChainColumnConfig(),

        setResolution: (resolution) => set({ resolution }),
        toggleIndicator: (key) =>
          set(({ enabledIndicators: keys }) => ({
            enabledIndicators: sanitizeEnabledIndicators(
              keys.includes(key) ? keys.filter((one) => one !== key) : [...keys, key],
            ),
          })),
        setMainSeriesStyle: (resolution, style) =>
          set((state) => {
            const styles = state.mainSeriesStyleByResolution;
            if (!Object.hasOwn(styles, resolution) || !isSeriesStyle(style)) return state;
            return { mainSeriesStyleByResolution: { ...styles, [resolution]: style } };
          }),
        setShowExpectedMoveLines: (showExpectedMoveLines) => set({ showExpectedMoveLines }),
        setActiveMainTab: (tab) => set({ activeMainTab: normalizeMainTabKey(tab) }),
        setLeftActiveSection: (leftActiveSection) => set({ leftActiveSection }),
        setExpandedSections: (expandedSections) => set({ expandedSections }),
        setRightActiveSection: (rightActiveSection) => set({ rightActiveSection }),
        setRightSidebarWidth: (rightSidebarWidth) => set({ rightSidebarWidth }),
        setOptionChainColumnConfig: (config) =>
          set({ optionChainColumnConfig: normalizeOptionChainColumnConfig(config) }),
      }),
      {
        name: storageName,
        version: 1,
        storage: createJSONStorage(storage),
        partialize: settingsOf,
        merge: (stored, current) => {
          const next = { ...current, ...(stored as Partial<Settings> | undefined) };
          return {
            ...next,
            activeMainTab: normalizeMainTabKey(next.activeMainTab),
            enabledIndicators: sanitizeEnabledIndicators(next.enabledIndicators),
            mainSeriesStyleByResolution: sanitizeMainSeriesStyleByResolution(
              next.mainSeriesStyleByResolution,
            ),
            optionChainColumnConfig: normalizeOptionChainColumnConfig(next.optionChainColumnConfig),
          };
        },
      },
    ),
  );

export const lightChartSettingsSelectors = {
  resolution: (state: LightChartSettingsState) => state.resolution,
  enabledIndicators: (state: LightChartSettingsState) => state.enabledIndicators,
  mainSeriesStyleByResolution: (state: LightChartSettingsState) => state.mainSeriesStyleByResolution,
  showExpectedMoveLines: (state: LightChartSettingsState) => state.showExpectedMoveLines,
  activeMainTab: (state: LightChartSettingsState) => state.activeMainTab,
};
