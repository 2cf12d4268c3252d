import { useCallback } from 'react';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import { useLatest } from '@/ui/use-latest';
import type { KlineSeries } from '../../../shared/candles/loader/kline-series';
import { readKlineChartPriceValue, type SnapshotSource } from '../../../shared/candles/values/kline-price';
import { useOpenSingleOrderTicket } from '../../../shared/order-tickets/hosts/use-open-single-order-ticket';
import { findInstrumentPriceTick } from '../../../shared/order-tickets/prices/instrument-price-tick';
import { passTradingGate } from '../../../shared/order-tickets/sending/trading-gate';
import { openStopOrder } from '../../../shared/order-tickets/stop-orders/open-stop-orders';
import { useCtpSession, useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { createStopOrderAt } from './stop-order-at';

/** What a chart needs to trade its contract. */
export interface TradeDesk {
  readonly productClass: string;
  /** 0 as long as it is unknown: a price on the chart is then only near one that can be traded. */
  readonly priceStep: number;
  /** Where the contract stands, for when nobody quotes it. */
  readonly readLastPrice: () => number | undefined;
  /** At a price that was pointed at. Yields whether something was opened for it. */
  readonly onTradeAt: (side: OrderSide, price: number) => boolean;
}

/** New orders for the contract of a chart. */
export function useTradeDesk(series: KlineSeries, source: SnapshotSource) {
  const { instrumentId } = series;
  const instruments = useCtpTradingState((state) => state.instruments);
  const products = useCtpTradingState((state) => state.products);
  const { exchangeId = '', productClass = '' } = indexInstruments(instruments).get(instrumentId) ?? {};
  const priceStep = (exchangeId && findInstrumentPriceTick(instrumentId, instruments, products)) || 0;
  const openTicket = useOpenSingleOrderTicket(instruments);
  const latest = useLatest({ series, session: useCtpSession() });
  const readLastPrice = useCallback(
    () => readKlineChartPriceValue('last', latest.current.series, source),
    [latest, source],
  );

  /** A plain order, at the price that was given or at the market's. */
  const trade = (side: OrderSide, price: number | undefined): boolean =>
    openTicket({
      side,
      instrumentId,
      exchangeId,
      fallbackPrice: 0,
      requestedPrice: price,
      analyticsSource: 'kline',
    });

  const onTradeAt = (side: OrderSide, price: number): boolean => {
    const contract = { instrumentId, exchangeId, productClass, tick: priceStep };
    const stopOrder = createStopOrderAt(contract, side, price, readLastPrice());
    if (!stopOrder) return trade(side, price);
    if (!passTradingGate(latest.current.session)) return false;
    openStopOrder(stopOrder);
    return true;
  };
  const desk: TradeDesk = {
    productClass,
    priceStep,
    readLastPrice,
    onTradeAt,
  };
  // Funds have a chart, but nobody here can trade them.
  return { desk, trade: exchangeId ? trade : undefined };
}
