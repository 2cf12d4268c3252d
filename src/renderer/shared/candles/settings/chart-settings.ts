import {
  type ChartFreq,
  type ChartMode,
  type ChartWindow,
  isChartFreq,
  isChartMode,
  isChartWindow,
  orderFavoriteChartFreqs,
} from '@/shared-core/calendar/chart-timeframes';

/** What a widget has stored may be anything: these make valid settings of it. */

export const DEFAULT_CHART_WINDOW: ChartWindow = '1D';
export const DEFAULT_CHART_FREQ: ChartFreq = '1m';
export const DEFAULT_CHART_MODE: ChartMode = 'candlestick';

export const readChartWindow = (value: unknown): ChartWindow =>
  isChartWindow(value) ? value : DEFAULT_CHART_WINDOW;

export const readChartFreq = (value: unknown): ChartFreq => (isChartFreq(value) ? value : DEFAULT_CHART_FREQ);

export const readChartMode = (value: unknown): ChartMode => (isChartMode(value) ? value : DEFAULT_CHART_MODE);

export const readFavoriteChartFreqs = (value: unknown): ChartFreq[] =>
  Array.isArray(value) ? orderFavoriteChartFreqs(value) : [];

/** On unless it was switched off. */
export const readShowAtmv = (value: unknown): boolean => value !== false;
