/*
 * Gathers what a chart needs to trade its contract, from the trading state, the catalogue and the
 * chart's own last price. A price that was pointed at goes through `tradeAt`, which opens either a
 * plain order ticket or a request for a stop order. That request is held as state here and is also
 * what the position desk sets when it protects a position. The caller shows it and clears it with
 * `closeStopOrder`.
 */
import { useCallback, useMemo, useState } from 'react';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import { findInstrumentPriceTick } from '../../order-tickets/instrument-price-tick';
import type { StopOrderRequest } from '../../order-tickets/stop-orders/stop-order-request';
import { passTradingGate } from '../../order-tickets/trading-gate';
import { useOpenSingleOrderTicket } from '../../order-tickets/use-open-single-order-ticket';
import { useCtpSession, useCtpTradingState } from '../../trading/provider/hooks';
import { readKlineChartPriceValue, type SnapshotSource } from '../chart-view/kline-price';
import type { KlineSeries } from '../loader/kline-series';
import { resolveChartConditionalSide } from './conditional-selection';
import { buildChartPositionSummary, createHeldSelector } from './position-summary';
import type { ChartTrading } from './TradeOverlays';
import { useLatest } from './use-latest';
import { useOrderDesk } from './use-order-desk';
import { usePositionDesk } from './use-position-desk';

/** Trades the contract of a chart: new orders, those that work, and the position. */
export function useChartTrading(series: KlineSeries, source: SnapshotSource) {
  const { instrumentId } = series;
  const instruments = useCtpTradingState((state) => state.instruments);
  const products = useCtpTradingState((state) => state.products);
  const contract = indexInstruments(instruments).get(instrumentId);
  // Without it a price on the chart is only near one that can be traded.
  const priceStep = contract ? (findInstrumentPriceTick(instrumentId, instruments, products) ?? 0) : 0;
  // One selector for each instrument; it is made anew only when the chart turns to another
  // contract.
  const selectHeld = useMemo(() => createHeldSelector(instrumentId), [instrumentId]);
  const held = useCtpTradingState(selectHeld);
  const openTicket = useOpenSingleOrderTicket(instruments);
  // There is one place for a request, shared by new stops and by the protection of the position,
  // so a later one replaces the one before.
  const [stopOrder, setStopOrder] = useState<StopOrderRequest>();
  const latest = useLatest({ series, session: useCtpSession() });

  // Reads the series through `latest`, so the callback keeps its identity when the series changes
  // and still finds the current price.
  const readLastPrice = useCallback(
    () => readKlineChartPriceValue('last', latest.current.series, source),
    [latest, source],
  );
  const orders = useOrderDesk(instrumentId, priceStep);
  const position = usePositionDesk({
    ...{
      productClass: contract?.productClass ?? '',
      held,
      priceStep,
      readLastPrice,
      stopOrder,
      openStopOrder: setStopOrder,
    },
  });
  // Changes its identity with the held positions or the catalogue, which tells those who depend on
  // it to work out the summary again.
  const getPositionSummary = useCallback(
    (quote: MarketTick | undefined) => buildChartPositionSummary(held, quote, instruments, products),
    [held, instruments, products],
  );

  /** A plain order, at the price that was given or at the market's. */
  const trade = (side: OrderSide, price: number | undefined): boolean =>
    openTicket({
      ...{ side, instrumentId, exchangeId: contract?.exchangeId ?? '' },
      ...{ fallbackPrice: 0, requestedPrice: price, analyticsSource: 'kline' },
    });

  // With a last price of 3500, buying at 3520 asks for a BUY_STP, while buying at 3480 opens a
  // plain ticket. Selling is the mirror image: 3480 gives a SELL_STP.
  const tradeAt = (side: OrderSide, price: number): boolean => {
    const stopSide = resolveChartConditionalSide(side, price, readLastPrice());
    // No stop side also means that no usable last price is known; the plain ticket then still gets
    // the price that was pointed at.
    if (!stopSide || !contract) return trade(side, price);
    // The session is read at the moment of the press. False tells the caller that nothing was
    // opened.
    if (!passTradingGate(latest.current.session)) return false;
    // The price that was pointed at becomes the trigger, and the volume starts at one lot. A fresh
    // id tells this request from earlier ones.
    setStopOrder({
      ...{ id: crypto.randomUUID(), instrumentId, exchangeId: contract.exchangeId, tick: priceStep },
      ...{ productClass: contract.productClass, side: stopSide, triggerPrice: price, volume: 1 },
      ...{ offset: 'OPEN', hedgeFlag: 'SPECULATION', timeInForce: 'GFD' },
    });
    return true;
  };

  const trading: ChartTrading = { priceStep, orders, position, getPositionSummary, onTradeAt: tradeAt };
  return { trading, trade, stopOrder, closeStopOrder: () => setStopOrder(undefined) };
}
