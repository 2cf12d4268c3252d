import { useEffect, useRef, useState } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import type { ChartMode } from '@/shared-core/calendar/chart-timeframes';
import { useThemeName } from '@/ui/theme-name';
import { useLatest } from '@/ui/use-latest';
import type { KlineLoaderSnapshot, KlineSeries } from '../loader/kline-series';
import { CHART_INDICATORS } from '../settings/chart-indicators';
import type { PointedAt } from './chart-pointer';
import { styles } from './chart-styles';
import { KlineChartRuntime } from './kline-chart-runtime';
import {
  hasLowCandles,
  isNarrowChart,
  repaintAtmv,
  resetChartYAxis,
  syncAtmv,
  syncCandleAxisGap,
} from './sync-atmv';
import { useChartRoom } from './use-chart-room';
import { useIndicatorPanes } from './use-indicator-panes';
import { useKlineServices } from './use-kline-services';

export interface KlineChartSettings {
  /** Another record loads anew. */
  readonly series: KlineSeries;
  readonly indicators: readonly string[];
  readonly indicatorParams: Readonly<Record<string, readonly number[]>>;
  readonly mode: ChartMode;
  readonly showAtmv: boolean;
  readonly priceTick: number;
  /** Every new value lets the price axis follow the prices again. */
  readonly resetYAxis: number;
  readonly onYAxisAutoScaleChange: (on: boolean) => void;
}

interface KlineChartInput extends KlineChartSettings {
  readonly onSnapshot: (snapshot: KlineLoaderSnapshot) => void;
  readonly onPointer: (at: PointedAt) => void;
}

/** Keeps a chart in an element in step with the widget's settings and the theme. */
export function useKlineChart(input: KlineChartInput) {
  const { series, mode, showAtmv, resetYAxis } = input;
  const { hideVolume } = series;
  const services = useKlineServices();
  const themeName = useThemeName();
  const [container, containerRef] = useState<HTMLElement | null>(null);
  const [chart, setChart] = useState<ChartImp | null>(null);
  const runtime = useRef<KlineChartRuntime | null>(null);
  const latest = useLatest(input);

  useEffect(() => {
    if (!container) return;
    const created = new KlineChartRuntime(container, latest.current.series, services, {
      getPriceTick: () => latest.current.priceTick,
      onSettled: () => setChart(runtime.current?.chart ?? null),
      onSnapshot: (snapshot) => latest.current.onSnapshot(snapshot),
      onPointer: (at) => latest.current.onPointer(at),
      onAutoScale: (on) => latest.current.onYAxisAutoScaleChange(on),
    });
    runtime.current = created;
    return () => {
      runtime.current = null;
      setChart(null);
      created.dispose();
    };
  }, [container, services, latest]);

  useEffect(() => runtime.current?.setSeries(series), [series]);

  const isLow = useChartRoom(chart, hasLowCandles);
  const isNarrow = useChartRoom(chart, isNarrowChart);
  useEffect(() => {
    if (!chart) return;
    chart.setStyles(themeName === 'dark' ? 'dark' : 'light');
    chart.setStyles(styles(mode, isLow));
    repaintAtmv(chart);
  }, [chart, themeName, mode, isLow]);

  const indicatorPanes = useIndicatorPanes(chart, input.indicators, input.indicatorParams);
  const hasLegend = CHART_INDICATORS.some(
    ({ id, placement }) => placement === 'main' && input.indicators.includes(id),
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: what is written above the candles takes room from them
  useEffect(() => {
    if (!chart) return;
    syncAtmv(chart, showAtmv, isNarrow);
    syncCandleAxisGap(chart, hideVolume);
  }, [chart, showAtmv, hideVolume, hasLegend, isLow, isNarrow]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new token asks for it
  useEffect(() => {
    if (chart) resetChartYAxis(chart, latest.current.series.hideVolume);
  }, [chart, resetYAxis, latest]);

  const retry = () => runtime.current?.chart.resetData();
  return { containerRef, chart, indicatorPanes, retry };
}
