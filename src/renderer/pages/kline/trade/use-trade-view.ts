import { useEffect, useRef, useState } from 'react';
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
  /** Where its label stands: at that price, but for the time that a pointer is on it. */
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
  readonly position: ValueSource<LivePosition | null>;
  readonly atmvEnd: ValueSource<Endpoint | null>;
  readonly areaEnd: ValueSource<Endpoint | null>;
  /** What is to be clicked or dragged must not run away with the next quote. */
  readonly holdLabel: (isHeld: boolean) => void;
}

export interface TradeViewInput {
  readonly chart: ChartImp;
  readonly series: KlineSeries;
  readonly snapshotSource: SnapshotSource;
  readonly mode: ChartMode;
  readonly showAtmv: boolean;
  readonly priceStep: number;
  readonly getPositionSummary: (quote: MarketTick | undefined) => PositionSummary | null;
}

export function useTradeView(input: TradeViewInput): TradeView {
  const { chart, series, snapshotSource, mode, showAtmv, priceStep, getPositionSummary } = input;
  const label = useRef({ isHeld: false, release: () => {} });
  const [view] = useState(
    (): TradeView => ({
      scale: createValueSource<PriceScale | null>(null, isSameScale),
      position: createValueSource<LivePosition | null>(null, isSamePosition),
      atmvEnd: createValueSource<Endpoint | null>(null, isSameEndpoint),
      areaEnd: createValueSource<Endpoint | null>(null, isSameEndpoint),
      holdLabel(isHeld) {
        label.current.isHeld = isHeld;
        if (!isHeld) label.current.release();
      },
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
      const heldPrice = label.current.isHeld ? view.position.getSnapshot()?.labelPrice : undefined;
      view.position.publish(summary && { ...summary, price, labelPrice: heldPrice ?? price });
      view.scale.publish(hasBar ? readPriceScale(chart) : null);
      view.atmvEnd.publish(showAtmv ? getAtmvEndpoint(chart) : null);
      view.areaEnd.publish(mode === 'baseline' ? getAreaPriceEndpoint(chart, lastPrice) : null);
    };
    const following = followLayout(chart, refresh);
    label.current.release = following.soon;
    const endSnapshots = snapshotSource.subscribe(following.soon);
    following.soon();
    return () => {
      endSnapshots();
      following.stop();
    };
  }, [chart, series, snapshotSource, mode, showAtmv, priceStep, getPositionSummary, view]);
  return view;
}
