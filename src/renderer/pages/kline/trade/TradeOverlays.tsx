import { useCallback, useMemo, useRef } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { ChartMode } from '@/shared-core/calendar/chart-timeframes';
import type { KlineSeries } from '../../../shared/candles/loader/kline-series';
import type { SnapshotSource } from '../../../shared/candles/values/kline-price';
import { OutdatedNotice } from '../../../shared/trading/health/HealthNotice';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { EndpointMarker } from './EndpointMarker';
import { ChartOpenOrdersOverlay } from './orders/ChartOpenOrdersOverlay';
import { LivePositionOverlay } from './position/LivePositionOverlay';
import { buildChartPositionSummary, createHeldSelector } from './position/position-summary';
import { usePositionDesk } from './position/use-position-desk';
import { TradePrompt } from './TradePrompt';
import { type PricePrompt, usePicked } from './use-price-prompt';
import type { TradeDesk } from './use-trade-desk';
import { type TradeView, useTradeView } from './use-trade-view';

interface Props {
  chart: ChartImp;
  series: KlineSeries;
  snapshotSource: SnapshotSource;
  mode: ChartMode;
  showAtmv: boolean;
  desk: TradeDesk;
  prompt: PricePrompt;
}

/**
 * Everything that stands on the prices of a chart, and lets it trade there. Lies over the chart and lets the pointer
 * through. One for each contract.
 */
export function TradeOverlays({ prompt, desk, ...shown }: Props) {
  const { chart, series } = shown;
  const { instrumentId } = series;
  const { priceStep } = desk;
  const instruments = useCtpTradingState((state) => state.instruments);
  const products = useCtpTradingState((state) => state.products);
  const held = useCtpTradingState(useMemo(() => createHeldSelector(instrumentId), [instrumentId]));
  const getPositionSummary = useCallback(
    (quote: MarketTick | undefined) => buildChartPositionSummary(held, quote, instruments, products),
    [held, instruments, products],
  );
  const position = usePositionDesk(held, desk);

  const surface = useRef<HTMLDivElement>(null);
  const view = useTradeView({ ...shown, priceStep, isReaching: prompt.isReaching, getPositionSummary });
  const common = { chart, surface, view, priceStep };
  return (
    <div
      ref={surface}
      className="pointer-events-none absolute inset-0 isolate z-10 overflow-hidden peer-data-drawing:[&_[data-price-prompt]_*]:pointer-events-none!"
    >
      <EndpointMarker source={view.atmvEnd} />
      <EndpointMarker source={view.areaEnd} />
      <ChartOpenOrdersOverlay {...common} instrumentId={instrumentId} />
      <LivePositionOverlay {...common} desk={position} />
      <div className="absolute top-0 left-2 rounded-md bg-card px-1">
        <OutdatedNotice records="orders" />
        <OutdatedNotice records="positions" />
      </div>
      {/* It follows the pointer, and would take the clicks that place a drawing's points. */}
      <div data-price-prompt className="contents">
        {priceStep > 0 && <Prompt view={view} desk={desk} prompt={prompt} />}
      </div>
    </div>
  );
}

function Prompt({ view, desk, prompt }: { view: TradeView; desk: TradeDesk; prompt: PricePrompt }) {
  const pick = usePicked(prompt);
  if (!pick) return null;
  return (
    <TradePrompt
      view={view}
      pick={pick}
      priceStep={desk.priceStep}
      containerRef={prompt.containerRef}
      isLocked={prompt.locked !== null}
      onLock={() => prompt.lock(pick)}
      onTrade={desk.onTradeAt}
      onDismiss={prompt.dismiss}
    />
  );
}
