import { create } from 'zustand';
import { persist } from 'zustand/middleware';

export type ViewMode = '2d' | '3d';

interface Settings {
  viewMode: ViewMode;
  setViewMode: (viewMode: ViewMode) => void;
}

export const useVolatilityAnalysisSettings = create<Settings>()(
  persist((set) => ({ viewMode: '2d', setViewMode: (viewMode) => set({ viewMode }) }), {
    name: 'quorvane-tarvik-volatility-analysis-settings',
    version: 0,
  }),
);
