import { create } from 'zustand';
import { persist } from 'zustand/middleware';
import {
  type ChartFreq,
  type ChartMode,
  type ChartWindow,
  isChartFreq,
  isChartMode,
  isChartWindow,
  orderFavoriteChartFreqs,
} from '@/shared-core/calendar/chart-timeframes';
import { isRecord } from '@/shared-core/records';
import { sanitizeEnabledStudies } from './study-defs';
import { resolveTimeframe } from './timeframes';

export interface MarketChartPrefs {
  window: ChartWindow;
  freq: ChartFreq;
  favoriteFreqs: ChartFreq[];
  mode: ChartMode;
  ivVisible: boolean;
  volumeVisible: boolean;
  enabledStudies: string[];
}

const DEFAULT_MARKET_CHART_PREFS: MarketChartPrefs = {
  window: '1D',
  freq: '1m',
  favoriteFreqs: [],
  mode: 'baseline',
  ivVisible: true,
  volumeVisible: true,
  enabledStudies: [],
};

/** Whatever was stored, field by field: a bad one falls back to its default, the others stay. */
export function parseMarketChartPrefs(persisted: unknown): MarketChartPrefs {
  const stored = isRecord(persisted) ? persisted : {};
  const initial = DEFAULT_MARKET_CHART_PREFS;
  const flag = (name: 'ivVisible' | 'volumeVisible') => {
    const value = stored[name];
    return typeof value === 'boolean' ? value : initial[name];
  };
  const timeframe = {
    window: isChartWindow(stored.window) ? stored.window : initial.window,
    freq: isChartFreq(stored.freq) ? stored.freq : initial.freq,
  };
  return {
    ...resolveTimeframe(timeframe, 'keep-window'),
    favoriteFreqs: Array.isArray(stored.favoriteFreqs) ? orderFavoriteChartFreqs(stored.favoriteFreqs) : [],
    mode: isChartMode(stored.mode) ? stored.mode : initial.mode,
    ivVisible: flag('ivVisible'),
    volumeVisible: flag('volumeVisible'),
    enabledStudies: sanitizeEnabledStudies(stored.enabledStudies),
  };
}

type PrefsPatch = Partial<MarketChartPrefs>;

/** A frequency chosen alone brings its window with it; all else keeps the window. */
export function patchMarketChartPrefs(prefs: MarketChartPrefs, patch: PrefsPatch): MarketChartPrefs {
  const next = { ...prefs, ...patch };
  const kept = patch.freq && !patch.window ? 'keep-freq' : 'keep-window';
  return parseMarketChartPrefs({ ...next, ...resolveTimeframe(next, kept) });
}

/** What the user has set on the page's chart. */
export const useMarketChartPrefs = create<MarketChartPrefs & { patch: (patch: PrefsPatch) => void }>()(
  persist(
    (set) => ({
      ...DEFAULT_MARKET_CHART_PREFS,
      patch: (patch) => set((prefs) => patchMarketChartPrefs(prefs, patch)),
    }),
    {
      name: 'local:market-chart-chrome:v1',
      partialize: ({ patch: _, ...prefs }) => prefs,
      merge: (persisted, current) => ({ ...current, ...parseMarketChartPrefs(persisted) }),
    },
  ),
);

/** Whether the page marks events on its chart. */
export const useGexLensEventsPrefs = create<{
  eventsVisible: boolean;
  setEventsVisible: (eventsVisible: boolean) => void;
}>()(
  persist((set) => ({ eventsVisible: true, setEventsVisible: (eventsVisible) => set({ eventsVisible }) }), {
    name: 'local:gex-lens-events:v1',
    partialize: ({ eventsVisible }) => ({ eventsVisible }),
  }),
);
