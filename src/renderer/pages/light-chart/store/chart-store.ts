import { createStore } from 'zustand/vanilla';
import { type IndicatorCache, type IndicatorPoint, mergeIndicatorData } from './indicator-cache';

interface ExpectedMoveTip {
  readonly profit: number | null;
  readonly loss: number | null;
  readonly profitPrice?: number;
  readonly lossPrice?: number;
  readonly x: number;
}

interface HeatmapTip {
  readonly visible: boolean;
  readonly price: number | null;
  readonly value: number | null;
  readonly percent: number | null;
  readonly x: number;
  readonly y: number;
}

export interface PriceSeries {
  readonly percentageChange: number | null;
  readonly currentPrice: number | null;
  readonly preClose: number | null;
  readonly preClose1w: number | null;
}

/** Empty texts until the first figures are there. */
interface ChartOptionMetrics {
  readonly skew: number | '';
  readonly skewPercentile: number | '';
  readonly atmv: number | '';
  readonly atmv_1d_pre: number | '';
  readonly atmvPercentile: number | '';
  readonly rv22: number | '';
  readonly isReadyFit: boolean;
}

interface ChartValues {
  readonly indicatorCache: IndicatorCache;
  readonly expectedMoveTipsData: ExpectedMoveTip;
  readonly heatmapTipsData: HeatmapTip;
  /** The bar under the crosshair. */
  readonly ohlcData: Readonly<Record<string, unknown>> | null;
  readonly priceSeries: PriceSeries;
  readonly optionMetrics: ChartOptionMetrics;
}

export interface ChartState extends ChartValues {
  /** Replaces a series, or merges points into it. */
  readonly updateIndicatorCache: (
    key: string,
    data: IndicatorPoint | readonly IndicatorPoint[],
    replace?: boolean,
  ) => void;
  readonly resetIndicatorCache: () => void;
  readonly setExpectedMoveTipsData: (changes: Partial<ExpectedMoveTip>) => void;
  readonly setHeatmapTipsData: (changes: Partial<HeatmapTip>) => void;
  readonly setOhlcData: (value: ChartValues['ohlcData']) => void;
  readonly updatePriceSeries: (changes: Partial<PriceSeries>) => void;
  readonly updateOptionMetrics: (changes: Partial<ChartOptionMetrics>) => void;
  /** For another symbol: nothing of the one before may stay in the header. */
  readonly resetFigures: () => void;
}

const NO_FIGURES: Pick<ChartValues, 'priceSeries' | 'optionMetrics'> = {
  priceSeries: { percentageChange: null, currentPrice: null, preClose: null, preClose1w: null },
  optionMetrics: {
    skew: '',
    skewPercentile: '',
    atmv: '',
    atmv_1d_pre: '',
    atmvPercentile: '',
    rv22: '',
    isReadyFit: false,
  },
};

const INITIAL: ChartValues = {
  ...NO_FIGURES,
  indicatorCache: {},
  expectedMoveTipsData: { profit: null, loss: null, x: 0 },
  heatmapTipsData: { visible: false, price: null, value: null, percent: null, x: 0, y: 0 },
  ohlcData: null,
};

/** The same record when the changes say nothing new, so that nobody is told. */
function changed<Value extends object>(current: Value, changes: Partial<Value>): Value {
  const isSame = (Object.keys(changes) as (keyof Value)[]).every((key) => changes[key] === current[key]);
  return isSame ? current : { ...current, ...changes };
}

/** What a chart page shows just now; each page has its own, and nothing of it is kept. */
export const createChartStore = () =>
  createStore<ChartState>((set) => ({
    ...INITIAL,
    updateIndicatorCache: (key, data, replace = true) =>
      set(({ indicatorCache }) => ({
        indicatorCache: {
          ...indicatorCache,
          [key]: mergeIndicatorData(replace ? [] : (indicatorCache[key] ?? []), data),
        },
      })),
    resetIndicatorCache: () => set({ indicatorCache: INITIAL.indicatorCache }),
    setExpectedMoveTipsData: (changes) =>
      set((state) => {
        const expectedMoveTipsData = changed(state.expectedMoveTipsData, changes);
        return expectedMoveTipsData === state.expectedMoveTipsData ? state : { expectedMoveTipsData };
      }),
    setHeatmapTipsData: (changes) =>
      set((state) => {
        const heatmapTipsData = changed(state.heatmapTipsData, changes);
        return heatmapTipsData === state.heatmapTipsData ? state : { heatmapTipsData };
      }),
    setOhlcData: (ohlcData) => set({ ohlcData }),
    updatePriceSeries: (changes) =>
      set(({ priceSeries }) => ({ priceSeries: { ...priceSeries, ...changes } })),
    updateOptionMetrics: (changes) =>
      set(({ optionMetrics }) => ({ optionMetrics: { ...optionMetrics, ...changes } })),
    resetFigures: () => set(NO_FIGURES),
  }));

export const chartSelectors = {
  indicatorCache: (state: ChartState) => state.indicatorCache,
  expectedMoveTipsData: (state: ChartState) => state.expectedMoveTipsData,
  heatmapTipsData: (state: ChartState) => state.heatmapTipsData,
  ohlcData: (state: ChartState) => state.ohlcData,
  priceSeries: (state: ChartState) => state.priceSeries,
  optionMetrics: (state: ChartState) => state.optionMetrics,
};
