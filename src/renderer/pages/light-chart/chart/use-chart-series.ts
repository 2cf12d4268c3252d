import { useEffect, useMemo } from 'react';
import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import type { LightChartResolution, LightChartSeriesStyle } from '@/shared-core/series/light-chart-modes';
import { useThemeName } from '@/ui/theme-name';
import { joinTimes } from '../data/chart-axis';
import type { ChartData } from '../data/use-chart-data';
import type { VolatilityKind } from '../data/volatility-feed';
import { chartStore } from '../page-contract';
import type { ChartState } from '../store/chart-store';
import { AxisOnChart } from './axis-on-chart';
import { SeriesOnChart } from './series-on-chart';

/** Where the line changes its colour: at yesterday's close, or at the one before the five days. */
const baseValueOf = (mode: LightChartResolution, { priceSeries }: ChartState): number | undefined => {
  const { preClose, preClose1w, currentPrice } = priceSeries;
  return (mode === '5' ? preClose1w : null) ?? preClose ?? currentPrice ?? undefined;
};

interface Options {
  mode: LightChartResolution;
  style: LightChartSeriesStyle;
  /** Those that are switched on, and that the mode has. */
  indicators: readonly string[];
  /** Trading days to come for which there must be room. */
  futureTimes: readonly number[];
}

const VOLATILITIES: readonly VolatilityKind[] = ['volatility', 'rv', 'skew'];

/** Keeps axis, prices and volatilities on the chart. Prices go past React. */
export function useChartSeries(chart: CanvasChart | null, data: ChartData, options: Options): void {
  const { feed, times, state } = data;
  const { mode, style, indicators, futureTimes } = options;
  const theme = useThemeName();
  const view = useMemo(
    () =>
      chart && {
        axis: new AxisOnChart(chart),
        series: new SeriesOnChart(chart, () => baseValueOf(mode, chartStore.getState())),
      },
    [chart, mode],
  );

  const { bars } = state;
  const axis = useMemo(() => {
    const start = mode === '1D' ? bars[0]?.time : undefined;
    const others = bars.filter(({ time }) => time >= (times[0] ?? 0)).map(({ time }) => time);
    return times.length > 0 ? joinTimes(times, [...others, ...futureTimes], start) : times;
  }, [times, bars, futureTimes, mode]);
  useEffect(() => view?.axis.show(axis), [view, axis]);

  const withOpenInterest = indicators.includes('openInterest');
  // biome-ignore lint/correctness/useExhaustiveDependencies: the colours are read from the document
  useEffect(() => {
    if (!view || axis.length === 0) return;
    view.series.readColors();
    const show = () => {
      const all = feed.getBars();
      // The day before stays until the new one's bars have come, but has no place any more.
      const from = all.findIndex(({ time }) => time >= axis[0]!);
      view.series.showBars(from === 0 ? all : from < 0 ? [] : all.slice(from), style, withOpenInterest);
    };
    show();
    return feed.subscribeBars(show);
  }, [view, feed, axis, style, withOpenInterest, theme]);

  useEffect(() => {
    if (!view) return;
    const show = ({ indicatorCache }: ChartState) => {
      for (const kind of VOLATILITIES)
        view.series.showVolatility(
          kind,
          indicators.includes(kind) ? (indicatorCache[kind] ?? []) : undefined,
        );
    };
    show(chartStore.getState());
    return chartStore.subscribe((next, before) => {
      if (next.indicatorCache !== before.indicatorCache) show(next);
      if (baseValueOf(mode, next) !== baseValueOf(mode, before)) chart?.applyOptions({});
    });
  }, [view, chart, mode, indicators]);
}
