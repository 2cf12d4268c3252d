import { useEffect, useState, useSyncExternalStore } from 'react';
import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import type { BarsFeed } from '../../../shared/candles/loader/bars-feed';
import { ChartCrosshairReadout } from '../../../shared/market-parts/chart-controls/ChartCrosshairReadout';
import { buildOhlcData } from '../bars/ohlc-data';
import type { Timeframe } from '../bars/timeframes';

interface Props {
  chart: CanvasChart | null;
  feed: BarsFeed;
  /** So many bars are shown. */
  count: number;
  timeframe: Timeframe;
  priceDecimals: number;
  compact: boolean;
}

/** The bar under the crosshair, or the last one with each of its prices. */
export function BarReadout({ chart, feed, count, timeframe, priceDecimals, compact }: Props) {
  const bars = useSyncExternalStore(feed.subscribeBars, feed.getBars);
  const [hoverTime, setHoverTime] = useState<number>();
  useEffect(
    () =>
      chart?.insight.subscribe((insight) => setHoverTime(insight.visible ? insight.bar?.time : undefined)),
    [chart],
  );
  // The axes grow with their figures.
  const [plot, setPlot] = useState({ left: 0, maxWidth: 0 });
  useEffect(
    () =>
      chart?.subscribePaint(() => {
        const { x: left, width: maxWidth } = chart.layout.get().plot;
        setPlot((last) => (last.left === left && last.maxWidth === maxWidth ? last : { left, maxWidth }));
      }),
    [chart],
  );
  return (
    // On the chart's ground: no line may run through its figures.
    <div className="pointer-events-none absolute top-1 bg-background px-2" style={plot}>
      <ChartCrosshairReadout
        data={buildOhlcData(bars.slice(0, count), hoverTime, timeframe)}
        density={compact ? 'compact' : 'full'}
        priceDecimals={priceDecimals}
      />
    </div>
  );
}
