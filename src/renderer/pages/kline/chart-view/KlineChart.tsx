import { useEffect, useState, useSyncExternalStore } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import { cn } from '@/ui/cn';
import type { KlineBar } from '../../../shared/candles/loader/kline-series';
import type { SnapshotSource } from '../../../shared/candles/values/kline-price';
import { createValueSource } from '../../../shared/candles/values/value-source';
import { IndicatorPanes } from '../../../shared/candles/view/IndicatorPanes';
import { KlineChartLegend } from '../../../shared/candles/view/KlineChartLegend';
import { KlineChartStatus } from '../../../shared/candles/view/KlineChartStatus';
import { type KlineChartSettings, useKlineChart } from '../chart/use-kline-chart';
import { TradeOverlays } from '../trade/TradeOverlays';
import { usePricePrompt } from '../trade/use-price-prompt';
import type { TradeDesk } from '../trade/use-trade-desk';

interface Props extends KlineChartSettings {
  widgetId: string;
  snapshotSource: SnapshotSource;
  desk: TradeDesk;
  /** The chart as soon as it has loaded; null when it is gone. */
  onChart: (chart: ChartImp | null) => void;
  onIndicatorParamsChange: (id: string, values: number[]) => void;
  onIndicatorRemove: (id: string) => void;
}

/** The bars of a series, under a line with the values of the one that is pointed at. */
export function KlineChart(props: Props) {
  const { widgetId, snapshotSource, desk, onChart, onIndicatorParamsChange, onIndicatorRemove, ...settings } =
    props;
  const { series, mode, showAtmv } = settings;
  const prompt = usePricePrompt(series, mode);
  const [hovered] = useState(() => createValueSource<KlineBar | null>(null));
  const { containerRef, chart, indicatorPanes, retry } = useKlineChart({
    ...settings,
    widgetId,
    onSnapshot: snapshotSource.publish,
    onPointer({ bar, pick }) {
      hovered.publish(bar);
      prompt.picked.publish(pick);
    },
  });
  useEffect(() => onChart(chart), [chart, onChart]);
  const hasBars = useSyncExternalStore(snapshotSource.subscribe, () => {
    const snapshot = snapshotSource.getSnapshot();
    return snapshot?.input === series && snapshot.bar !== null;
  });
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <KlineChartLegend hovered={hovered} series={series} showAtmv={showAtmv} source={snapshotSource} />
      <div
        {...prompt.areaProps}
        className="relative min-h-0 flex-1"
        onPointerLeave={() => {
          hovered.publish(null);
          prompt.picked.publish(null);
        }}
      >
        {/* Its axes show made-up prices as long as there are none. */}
        <div ref={containerRef} className={cn('peer absolute inset-0', !(chart && hasBars) && 'opacity-0')} />
        {chart && (
          <IndicatorPanes
            chart={chart}
            panes={indicatorPanes}
            hovered={hovered}
            onParamsChange={onIndicatorParamsChange}
            onRemove={onIndicatorRemove}
          />
        )}
        {chart && (
          <TradeOverlays
            key={series.instrumentId}
            chart={chart}
            series={series}
            snapshotSource={snapshotSource}
            mode={mode}
            showAtmv={showAtmv}
            desk={desk}
            prompt={prompt}
          />
        )}
        <KlineChartStatus onRetry={retry} series={series} source={snapshotSource} />
      </div>
    </div>
  );
}
