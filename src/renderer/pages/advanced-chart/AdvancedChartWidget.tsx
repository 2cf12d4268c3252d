import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { WidgetSkeleton } from '../../ground/desk/catalogue/WidgetSkeleton';
import type { WidgetBodyProps } from '../../ground/desk/catalogue/widget-view';
import { useWidgetConfigWriter } from '../../ground/desk/tabs/use-widget-config-writer';
import { useWidgetKey } from '../../ground/desk/tabs/widget-memory';
import { getChartResolution } from '../../shared/candles/settings/chart-periods';
import { resolvePriceTicker } from '../../shared/candles/settings/series-names';
import type { ChartSubject } from '../../shared/candles/subject/chart-subject';
import { useChartSubject } from '../../shared/candles/subject/use-chart-subject';
import { useWidgetOrderInstrument } from '../../shared/order-tickets/order-keys/use-widget-order-instrument';
import { useCtpTradingState } from '../../shared/trading/provider/hooks';
import { changeChartMemory } from './chart/chart-settings';
import { freqOfResolution } from './chart/resolutions';
import { resolveAdvancedChartInstrumentLink } from './chart-link';
import { useChartContract } from './use-chart-contract';
import { AdvancedChart } from './view/AdvancedChart';
import { chartStorage } from './view/chart-storage';
import { useDatafeed } from './view/use-datafeed';

/** The chart's name of what the tab's widgets show. */
function symbolOf({ profile, optionProfile, expiration, underlyingId, optionId }: ChartSubject): string {
  return resolvePriceTicker({
    isOption: optionId !== '',
    instrumentId: optionId || underlyingId,
    productOpt: optionProfile?.productOpt ?? '',
    productUnd: profile.productUnd,
    exp: expiration,
  });
}

const futureOf = (productUnd = '', exp: string) =>
  resolvePriceTicker({ isOption: false, instrumentId: '', productOpt: '', productUnd, exp });

/** The chart with all tools on the workspace. It shows what the tab shows, until a contract is picked in it. */
export function AdvancedChartWidget({ widgetId, config, instrumentLink }: WidgetBodyProps) {
  const { product, subject, isLoading } = useChartSubject(instrumentLink, widgetId);
  const ownerId = useWidgetKey(widgetId);
  const instruments = useCtpTradingState((state) => state.instruments);
  const writer = useWidgetConfigWriter(widgetId);
  const isLinked = instrumentLink.enabled;
  const { symbol, isPicked } = useChartContract({
    ...{ ownerId, widgetId, isLinked },
    // The month that the user chose stays on the chart, with its search, after its end.
    followed: subject
      ? symbolOf(subject)
      : futureOf(product.activeProfile?.productUnd, product.endedExpiration),
    own: futureOf(product.activeProfile?.productUnd, product.activeExpiration),
  });

  const feed = useDatafeed(symbol, false);
  // The keys trade the contract whose name stands there.
  const shownId = subject ? subject.optionId || subject.underlyingId : '';
  useWidgetOrderInstrument(widgetId, isPicked ? feed.instrumentId : shownId);

  const show = (next: string) => {
    changeChartMemory(ownerId, { pick: { symbol: next, isLinked } });
    const value = resolveAdvancedChartInstrumentLink(next, product.profiles, instruments);
    if (!value?.selection) return;
    if (!isLinked) writer.patch({ ...value.selection });
    else if (value.instrumentId !== instrumentLink.effectiveInstrumentId) instrumentLink.submit(value);
  };

  if (symbol === '') {
    if (isLoading) return <WidgetSkeleton type="advancedChart" />;
    return <EmptyDataState variant="inline" title="请选择可展示的合约" className="m-auto" />;
  }
  const setResolution = (resolution: string) => writer.patch({ resolution });
  return (
    <AdvancedChart
      ownerId={ownerId}
      {...feed}
      adapter={chartStorage}
      symbol={symbol}
      freq={freqOfResolution(config.resolution)}
      ctpCatalogOnly
      onSymbolChange={show}
      onFreqChange={(freq) => setResolution(getChartResolution(freq))}
      onOpenLayout={(saved, resolution) => {
        setResolution(resolution);
        if (saved !== null) show(saved);
      }}
    />
  );
}
