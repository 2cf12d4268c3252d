import { useEffect } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import type { ChartMode } from '@/shared-core/calendar/chart-timeframes';
import { useThemeName } from '@/ui/theme-name';
import { useLatest } from '@/ui/use-latest';
import { CHART_INDICATORS } from '../settings/chart-indicators';
import { styles } from './chart-styles';
import {
  hasLowCandles,
  isNarrowChart,
  repaintAtmv,
  resetChartYAxis,
  syncAtmv,
  syncCandleAxisGap,
} from './sync-atmv';
import { useChartRoom } from './use-chart-room';
import { type ShownIndicatorPane, useIndicatorPanes } from './use-indicator-panes';

export interface CandleLook {
  readonly indicators: readonly string[];
  readonly indicatorParams: Readonly<Record<string, readonly number[]>>;
  readonly mode: ChartMode;
  readonly showAtmv: boolean;
  readonly hasGrid?: boolean;
  /** What the user has given to the panes of a widget outlives its view. */
  readonly widgetId?: string;
  /** Every new value lets the price axis follow the prices again. */
  readonly resetYAxis: number;
}

/** Keeps what a chart draws in step with its settings, its size and the theme. Returns the panes below the candles. */
export function useCandleLook(
  chart: ChartImp | null,
  look: CandleLook,
  hideVolume: boolean,
): readonly ShownIndicatorPane[] {
  const { indicators, mode, showAtmv, resetYAxis, hasGrid } = look;
  const themeName = useThemeName();
  const isLow = useChartRoom(chart, hasLowCandles);
  const isNarrow = useChartRoom(chart, isNarrowChart);
  useEffect(() => {
    if (!chart) return;
    chart.setStyles(themeName === 'dark' ? 'dark' : 'light');
    chart.setStyles(styles(mode, isLow, hasGrid));
    repaintAtmv(chart);
  }, [chart, themeName, mode, isLow, hasGrid]);

  const panes = useIndicatorPanes(chart, indicators, look.indicatorParams, look.widgetId);
  const hasLegend = CHART_INDICATORS.some(
    ({ id, placement }) => placement === 'main' && indicators.includes(id),
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: what is written above the candles takes room from them
  useEffect(() => {
    if (!chart) return;
    syncAtmv(chart, showAtmv, isNarrow);
    syncCandleAxisGap(chart, hideVolume);
  }, [chart, showAtmv, hideVolume, hasLegend, isLow, isNarrow]);

  const hidesVolume = useLatest(hideVolume);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new token asks for it
  useEffect(() => {
    if (chart) resetChartYAxis(chart, hidesVolume.current);
  }, [chart, resetYAxis, hidesVolume]);

  return panes;
}
