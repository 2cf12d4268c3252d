import { useMemo, useState } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { orderFavoriteChartFreqs } from '@/shared-core/calendar/chart-timeframes';
import { WidgetSkeleton } from '../../../ground/desk/catalogue/WidgetSkeleton';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { KlineLoaderSnapshot } from '../../../shared/candles/loader/kline-series';
import { readIndicatorParams } from '../../../shared/candles/settings/chart-indicators';
import { getCompatibleChartFreq } from '../../../shared/candles/settings/chart-periods';
import type { ChartSubject } from '../../../shared/candles/subject/chart-subject';
import { useChartSubject } from '../../../shared/candles/subject/use-chart-subject';
import { createValueSource } from '../../../shared/candles/values/value-source';
import { useWidgetOrderInstrument } from '../../../shared/order-tickets/order-keys/use-widget-order-instrument';
import { EndedMonth } from '../../../shared/products/link/EndedMonth';
import { NoProduct } from '../../../shared/products/link/NoProduct';
import { ChartHeaderActions } from '../chart/ChartHeaderActions';
import { KlineChart } from '../chart-view/KlineChart';
import { KlineChartPrice } from '../chart-view/KlineChartPrice';
import { ProductExpirationHeader } from '../header/ProductExpirationHeader';
import { ChartTimeControls } from '../time-controls/ChartTimeControls';
import { useTradeDesk } from '../trade/use-trade-desk';
import { type ChartConfig, readChartConfig, toggled } from './chart-config';
import { useKlineSeries } from './use-kline-series';

/** The bars of one contract with live prices. */
export function KlineChartWidget(props: WidgetBodyProps) {
  const { product, subject, isLoading } = useChartSubject(props.instrumentLink, props.widgetId);
  if (isLoading) return <WidgetSkeleton type="chart" />;
  if (!subject && product.endedExpiration) return <EndedMonth product={product} />;
  if (!subject)
    return (
      <NoProduct catalog="future">
        <EmptyDataState className="h-full" title="请选择标的" description="选择一个品种后查看 K 线。" />
      </NoProduct>
    );
  return <ContractChart {...props} subject={subject} product={product} />;
}

interface Props extends WidgetBodyProps {
  subject: ChartSubject;
  product: ReturnType<typeof useChartSubject>['product'];
}

function ContractChart({ widgetId, config: stored, onConfigChange, subject, product }: Props) {
  const storedIndicators = JSON.stringify(stored.indicators);
  const config = readChartConfig(stored);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the same list until another is stored
  const indicators = useMemo(() => config.indicators, [storedIndicators]);
  const patch = (change: Partial<ChartConfig>) => onConfigChange({ ...stored, ...change });
  const { window, freq, chartMode, favoriteFreqs, chartTarget } = config;

  const hasOption = subject.optionId !== '';
  const { series, priceTick } = useKlineSeries(subject, hasOption && chartTarget === 'option', window, freq);
  const { instrumentId } = series;
  useWidgetOrderInstrument(widgetId, instrumentId);

  const storedParams = useWorkspaceStore((state) => state.chartIndicatorParams);
  const indicatorParams = useMemo(() => readIndicatorParams(storedParams), [storedParams]);
  const changeParams = useWorkspaceStore((state) => state.updateChartIndicatorParams);
  const toggleIndicator = (id: string) => patch({ indicators: toggled(indicators, id) });
  const [source] = useState(() => createValueSource<KlineLoaderSnapshot | null>(null));
  const [chart, setChart] = useState<ChartImp | null>(null);
  const [isAutoScaled, setIsAutoScaled] = useState(true);
  const [resetYAxis, setResetYAxis] = useState(0);

  const { desk, trade } = useTradeDesk(series, source);
  return (
    // Where the widget is low, the lines around the chart give way to it.
    <div className="flex size-full flex-col bg-card text-xs [container-type:size]">
      <ProductExpirationHeader
        showProductSelector={false}
        profiles={product.profiles}
        activeProfile={subject.profile}
        activeExpiration={subject.expiration}
        onSelectProfile={product.setProductSelection}
        trailingActions={
          <ChartHeaderActions
            chart={chart}
            indicators={indicators}
            indicatorParams={indicatorParams}
            showAtmv={config.showAtmv}
            mode={chartMode}
            onModeChange={(next) => patch({ chartMode: next })}
            onShowAtmvChange={(next) => patch({ showAtmv: next })}
            onIndicatorChange={toggleIndicator}
            onParamsChange={changeParams}
          />
        }
        priceContent={
          <KlineChartPrice
            instrumentId={instrumentId}
            series={series}
            source={source}
            priceTick={priceTick}
            priceIndicatorId={`kline-price:${widgetId}:${instrumentId}`}
            onTrade={trade}
          />
        }
      />
      <KlineChart
        widgetId={widgetId}
        series={series}
        priceTick={priceTick}
        indicators={indicators}
        indicatorParams={indicatorParams}
        resetYAxis={resetYAxis}
        mode={chartMode}
        showAtmv={config.showAtmv && series.symbolId !== ''}
        snapshotSource={source}
        desk={desk}
        onChart={setChart}
        onIndicatorParamsChange={changeParams}
        onIndicatorRemove={toggleIndicator}
        onYAxisAutoScaleChange={setIsAutoScaled}
      />
      <ChartTimeControls
        window={window}
        freq={freq}
        favoriteFreqs={favoriteFreqs}
        chartTarget={chartTarget}
        isYAxisAutoScaleLocked={isAutoScaled}
        onWindowChange={(next) => patch({ window: next, freq: getCompatibleChartFreq(next, freq) })}
        onFreqChange={(next) => patch({ freq: next })}
        onFavoriteFreqToggle={(item) =>
          patch({ favoriteFreqs: orderFavoriteChartFreqs(toggled(favoriteFreqs, item)) })
        }
        onChartTargetChange={hasOption ? (next) => patch({ chartTarget: next }) : undefined}
        onResetYAxisAutoScale={() => setResetYAxis((token) => token + 1)}
      />
    </div>
  );
}
