import type { ChartFreq, ChartMode, ChartWindow } from '@/shared-core/calendar/chart-timeframes';
import type { WidgetConfig } from '../../../ground/desk/tabs/workspace-tab';
import { readChartIndicators } from '../../../shared/candles/settings/chart-indicators';
import { getCompatibleChartFreq } from '../../../shared/candles/settings/chart-periods';
import {
  readChartFreq,
  readChartWindow,
  readFavoriteChartFreqs,
  readShowAtmv,
} from '../../../shared/candles/settings/chart-settings';
import { type ChartTarget, readChartTarget } from '../time-controls/chart-target';

export interface ChartConfig {
  readonly window: ChartWindow;
  readonly freq: ChartFreq;
  readonly chartMode: ChartMode;
  readonly showAtmv: boolean;
  readonly indicators: readonly string[];
  readonly favoriteFreqs: readonly ChartFreq[];
  readonly chartTarget: ChartTarget;
}

export function readChartConfig(config: WidgetConfig): ChartConfig {
  const window = readChartWindow(config.window);
  return {
    window,
    freq: getCompatibleChartFreq(window, readChartFreq(config.freq)),
    // Of the ways to draw that other charts know, this one has two; a desk may have stored any.
    chartMode: config.chartMode === 'baseline' ? 'baseline' : 'candlestick',
    showAtmv: readShowAtmv(config.showAtmv),
    indicators: readChartIndicators(config.indicators),
    favoriteFreqs: readFavoriteChartFreqs(config.favoriteFreqs),
    chartTarget: readChartTarget(config.chartTarget),
  };
}

/** With the item when it was missing, else without it. */
export const toggled = <Item>(items: readonly Item[], item: Item): Item[] =>
  items.includes(item) ? items.filter((one) => one !== item) : [...items, item];
