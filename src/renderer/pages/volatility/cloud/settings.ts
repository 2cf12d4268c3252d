import { createOverviewSettings } from '../../../shared/market-parts/overview/overview-settings';
import type { VolatilityDataType } from './colors';

/** "asc": the low strikes, the side of the puts, on top. */
export type SortDirection = 'asc' | 'desc';

interface CloudSettings {
  sortDirection: SortDirection;
  volatilityDataType: VolatilityDataType;
  showMinimap: boolean;
  /** Frames around what is moving. */
  showBorders: boolean;
  toggleSortDirection: () => void;
  setVolatilityDataType: (type: VolatilityDataType) => void;
  toggleMinimap: () => void;
  toggleBorders: () => void;
}

export const useVolatilityCloudSettings = createOverviewSettings<CloudSettings>(
  'quorvane-tarvik-volatility-cloud-settings',
  (set) => ({
    sortDirection: 'asc',
    volatilityDataType: 'diff',
    showMinimap: false,
    showBorders: true,
    toggleSortDirection: () =>
      set(({ sortDirection }) => ({ sortDirection: sortDirection === 'asc' ? 'desc' : 'asc' })),
    setVolatilityDataType: (volatilityDataType) => set({ volatilityDataType }),
    toggleMinimap: () => set(({ showMinimap }) => ({ showMinimap: !showMinimap })),
    toggleBorders: () => set(({ showBorders }) => ({ showBorders: !showBorders })),
  }),
);
