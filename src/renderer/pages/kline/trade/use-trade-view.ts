import { useEffect, useState } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { ChartMode } from '@/shared-core/calendar/chart-timeframes';
import { isDisplayablePrice, roundPriceToTick } from '@/shared-core/format/prices';
import type { KlineSeries } from '../../../shared/candles/loader/kline-series';
import type { SnapshotSource } from '../../../shared/candles/values/kline-price';
import { createValueSource, type ValueSource } from '../../../shared/candles/values/value-source';
import { type Endpoint, getAreaPriceEndpoint, getAtmvEndpoint, isSameEndpoint } from './endpoints';
import { followLayout } from './follow-layout';
import { type PositionSummary, resolveChartPositionQuote } from './position/position-summary';
import { isSameScale, type PriceScale, readPriceScale } from './price-scale';

/** The position of the chart's instrument, at the latest price. */
export interface LivePosition extends PositionSummary {
  readonly price: number;
  /** Where its label stands: at that price, but for the time that the user reaches for a label. */
  readonly labelPrice: number;
}

const isSamePosition = (one: LivePosition | null, other: LivePosition | null): boolean =>
  one === other ||
  (one?.price === other?.price &&
    one?.labelPrice === other?.labelPrice &&
    one?.netPosition === other?.netPosition &&
    one?.floatingProfit === other?.floatingProfit);

/** What stands on the chart's prices and bars. Each part is heard by those who draw it, once a frame at most. */
export interface TradeView {
  /** None while the chart shows no bars of its series. */
  readonly scale: ValueSource<PriceScale | null>;
  /** For the labels: the same, but for the time that the user reaches for one of them. */
  readonly labelScale: ValueSource<PriceScale | null>;
  readonly position: ValueSource<LivePosition | null>;
  readonly atmvEnd: ValueSource<Endpoint | null>;
  readonly areaEnd: ValueSource<Endpoint | null>;
}

export interface TradeViewInput {
  readonly chart: ChartImp;
  readonly series: KlineSeries;
  readonly snapshotSource: SnapshotSource;
  readonly mode: ChartMode;
  readonly showAtmv: boolean;
  readonly priceStep: number;
  readonly isReaching: ValueSource<boolean>;
  readonly getPositionSummary: (quote: MarketTick | undefined) => PositionSummary | null;
}

export function useTradeView(input: TradeViewInput): TradeView {
  const { chart, series, snapshotSource, mode, showAtmv, priceStep, isReaching, getPositionSummary } = input;
  const [view] = useState(
    (): TradeView => ({
      scale: createValueSource<PriceScale | null>(null, isSameScale),
      labelScale: createValueSource<PriceScale | null>(null, isSameScale),
      position: createValueSource<LivePosition | null>(null, isSamePosition),
      atmvEnd: createValueSource<Endpoint | null>(null, isSameEndpoint),
      areaEnd: createValueSource<Endpoint | null>(null, isSameEndpoint),
    }),
  );
  useEffect(() => {
    const refresh = () => {
      const latest = snapshotSource.getSnapshot();
      const snapshot = latest?.input === series ? latest : null;
      const hasBar = Boolean(snapshot?.bar);
      const quote = resolveChartPositionQuote(
        series.instrumentId,
        snapshot?.quote ?? null,
        snapshot?.bar?.close,
      );
      const lastPrice = isDisplayablePrice(quote?.lastPrice) ? quote.lastPrice : undefined;
      const summary = hasBar && lastPrice !== undefined ? getPositionSummary(quote) : null;
      const price = roundPriceToTick(lastPrice ?? Number.NaN, priceStep);
      const scale = hasBar ? readPriceScale(chart) : null;
      // What is to be clicked or dragged must not run away with the next quote. In another room it has another place.
      const isHeld = isReaching.getSnapshot() && view.labelScale.getSnapshot()?.bottom === scale?.bottom;
      const heldPrice = isHeld ? view.position.getSnapshot()?.labelPrice : undefined;
      view.position.publish(summary && { ...summary, price, labelPrice: heldPrice ?? price });
      view.scale.publish(scale);
      if (!isHeld) view.labelScale.publish(scale);
      view.atmvEnd.publish(showAtmv ? getAtmvEndpoint(chart) : null);
      view.areaEnd.publish(mode === 'baseline' ? getAreaPriceEndpoint(chart, lastPrice) : null);
    };
    const following = followLayout(chart, refresh);
    const ends = [snapshotSource, isReaching].map(({ subscribe }) => subscribe(following.soon));
    // The user's own zoom takes the labels along.
    const letGo = () => isReaching.publish(false);
    chart.subscribeAction('onZoom', letGo);
    chart.subscribeAction('onScroll', letGo);
    following.soon();
    return () => {
      chart.unsubscribeAction('onZoom', letGo);
      chart.unsubscribeAction('onScroll', letGo);
      for (const end of ends) end();
      following.stop();
    };
  }, [chart, series, snapshotSource, mode, showAtmv, priceStep, isReaching, getPositionSummary, view]);
  return view;
}
