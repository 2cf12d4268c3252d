import { useEffect, useRef, useState } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import { useLatest } from '@/ui/use-latest';
import { createWidgetMemory, onLookWanted, useWidgetMemory } from '../../../ground/desk/tabs/widget-memory';
import { type CandleLook, useCandleLook } from '../../../shared/candles/chart/use-candle-look';
import type { KlineLoaderSnapshot, KlineSeries } from '../../../shared/candles/loader/kline-series';
import type { ChartKeepsake } from './chart-keepsake';
import type { PointedAt } from './chart-pointer';
import { KlineChartRuntime } from './kline-chart-runtime';
import { useKlineServices } from './use-kline-services';

export interface KlineChartSettings extends CandleLook {
  /** Another record loads anew. */
  readonly series: KlineSeries;
  readonly priceTick: number;
  readonly onYAxisAutoScaleChange: (on: boolean) => void;
}

interface KlineChartInput extends KlineChartSettings {
  /** What is drawn on the chart of a widget outlives its view. */
  readonly widgetId?: string;
  readonly onSnapshot: (snapshot: KlineLoaderSnapshot) => void;
  readonly onPointer: (at: PointedAt) => void;
}

const keepsakes = createWidgetMemory<ChartKeepsake | undefined>('drawings', undefined, (drawn) => drawn);

/** Keeps a chart in an element in step with the widget's settings and the theme. */
export function useKlineChart(input: KlineChartInput) {
  const { series } = input;
  const services = useKlineServices();
  const [container, containerRef] = useState<HTMLElement | null>(null);
  const [chart, setChart] = useState<ChartImp | null>(null);
  const runtime = useRef<KlineChartRuntime | null>(null);
  const { ticker, freq } = series;
  const [keepsake, keep] = useWidgetMemory(keepsakes, input.widgetId ?? '', ticker && `${ticker}|${freq}`);
  const latest = useLatest({ ...input, keepsake, keep });

  useEffect(() => {
    if (!container) return;
    const created = new KlineChartRuntime(
      container,
      latest.current.series,
      services,
      {
        getPriceTick: () => latest.current.priceTick,
        onSettled: () => setChart(runtime.current?.chart ?? null),
        onSnapshot: (snapshot) => latest.current.onSnapshot(snapshot),
        onPointer: (at) => latest.current.onPointer(at),
        onAutoScale: (on) => latest.current.onYAxisAutoScaleChange(on),
      },
      latest.current.keepsake,
    );
    runtime.current = created;
    const keepLook = () => {
      if (latest.current.widgetId) latest.current.keep(created.takeKeepsake());
    };
    const endLooks = onLookWanted(keepLook);
    return () => {
      endLooks();
      keepLook();
      runtime.current = null;
      setChart(null);
      created.dispose();
    };
  }, [container, services, latest]);

  useEffect(() => runtime.current?.setSeries(series), [series]);

  const indicatorPanes = useCandleLook(chart, input, series.hideVolume);
  const retry = () => runtime.current?.retry();
  return { containerRef, chart, indicatorPanes, retry };
}
