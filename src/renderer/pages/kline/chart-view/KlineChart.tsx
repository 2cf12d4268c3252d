import { useEffect, useState, useSyncExternalStore } from 'react';
import { createPortal } from 'react-dom';
import type { ChartImp } from '@/charts/candlestick/chart';
import { cn } from '@/ui/cn';
import { type KlineChartSettings, useKlineChart } from '../../../shared/candles/chart/use-kline-chart';
import type { KlineBar } from '../../../shared/candles/loader/kline-series';
import { IndicatorToolbar } from '../../../shared/candles/toolbar/IndicatorToolbar';
import type { SnapshotSource } from '../../../shared/candles/values/kline-price';
import { createValueSource } from '../../../shared/candles/values/value-source';
import { TradeOverlays } from '../trade/TradeOverlays';
import { usePricePrompt } from '../trade/use-price-prompt';
import type { TradeDesk } from '../trade/use-trade-desk';
import { KlineChartLegend } from './KlineChartLegend';
import { KlineChartStatus } from './KlineChartStatus';

interface Props extends KlineChartSettings {
  snapshotSource: SnapshotSource;
  desk: TradeDesk;
  /** The chart as soon as it has loaded; null when it is gone. */
  onChart: (chart: ChartImp | null) => void;
  onIndicatorParamsChange: (id: string, values: number[]) => void;
  onIndicatorRemove: (id: string) => void;
}

/** The bars of a series, under a line with the values of the one that is pointed at. */
export function KlineChart(props: Props) {
  const { snapshotSource, desk, onChart, onIndicatorParamsChange, onIndicatorRemove, ...settings } = props;
  const { series, mode, showAtmv } = settings;
  const prompt = usePricePrompt(series, mode);
  const [hovered] = useState(() => createValueSource<KlineBar | null>(null));
  const { containerRef, chart, indicatorPanes, retry } = useKlineChart({
    ...settings,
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
  const gone = indicatorPanes.filter(({ state }) => state === 'gone').map(({ id }) => id);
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
        {chart &&
          indicatorPanes.map(({ id, indicator, element, state }) =>
            createPortal(
              <IndicatorToolbar
                chart={chart}
                hovered={hovered}
                id={id}
                indicator={indicator}
                isFolded={state !== 'open'}
                onParamsChange={onIndicatorParamsChange}
                onRemove={onIndicatorRemove}
              />,
              element,
              indicator.id,
            ),
          )}
        {gone.length > 0 && (
          <p
            title={`${gone.join('、')} 高度不足，已折叠`}
            className="absolute right-1 bottom-0.5 z-10 max-w-15 truncate bg-card text-2xs text-muted-foreground"
          >
            已折叠 {gone.join(' ')}
          </p>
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
