import { useRef } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { ChartMode } from '@/shared-core/calendar/chart-timeframes';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import type { SnapshotSource } from '../chart-view/kline-price';
import type { KlineSeries } from '../loader/kline-series';
import { EndpointMarker } from './EndpointMarker';
import { LivePositionOverlay, type PositionDesk } from './LivePositionOverlay';
import { OpenOrdersOverlay, type OrderDesk } from './OpenOrdersOverlay';
import type { PositionSummary } from './position-summary';
import { TradePrompt } from './TradePrompt';
import { type PricePrompt, usePicked } from './use-price-prompt';
import { type TradeView, useTradeView } from './use-trade-view';

/** What a chart needs to trade its instrument. */
export interface ChartTrading {
  /** 0 as long as it is unknown: nothing then can be taken to another price. */
  readonly priceStep: number;
  readonly orders: OrderDesk;
  readonly position: PositionDesk;
  readonly getPositionSummary: (quote: MarketTick | undefined) => PositionSummary | null;
  /** At a price that was pointed at. Yields whether something was opened for it. */
  readonly onTradeAt: (side: OrderSide, price: number) => boolean;
}

interface Props {
  chart: ChartImp;
  series: KlineSeries;
  snapshotSource: SnapshotSource;
  mode: ChartMode;
  showAtmv: boolean;
  trading: ChartTrading;
  prompt: PricePrompt;
}

/** Everything that stands on the prices of a chart. Lies over it, and lets the pointer through. */
export function TradeOverlays({ prompt, trading, ...shown }: Props) {
  const { chart } = shown;
  const { priceStep, getPositionSummary } = trading;
  const surface = useRef<HTMLDivElement>(null);
  const view = useTradeView({ ...shown, priceStep, getPositionSummary });
  const common = { chart, surface, view, priceStep };
  return (
    <div ref={surface} className="pointer-events-none absolute inset-0 isolate z-10 overflow-hidden">
      <EndpointMarker source={view.atmvEnd} />
      <EndpointMarker source={view.areaEnd} />
      <OpenOrdersOverlay {...common} desk={trading.orders} />
      <LivePositionOverlay {...common} desk={trading.position} />
      {priceStep > 0 && <Prompt {...{ view, trading, prompt }} />}
    </div>
  );
}

function Prompt({ view, trading, prompt }: { view: TradeView; trading: ChartTrading; prompt: PricePrompt }) {
  const pick = usePicked(prompt);
  if (!pick) return null;
  return (
    <TradePrompt
      {...{ view, pick, priceStep: trading.priceStep, containerRef: prompt.containerRef }}
      isLocked={prompt.locked !== null}
      onLock={() => prompt.lock(pick)}
      onTrade={trading.onTradeAt}
      onDismiss={prompt.dismiss}
    />
  );
}
