import { useCallback, useLayoutEffect, useRef } from 'react';
import type { Instrument } from '@/ctp-trading/records/catalog';
import type { PriceMode } from '@/ctp-trading/records/conditional-order';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import { listedCombinationLegs } from '../trading/instruments/combination-legs';
import { readCombinationDisplayQuote } from '../trading/instruments/combination-quote';
import {
  useCtpAccountName,
  useCtpMarketDataBus,
  useCtpSession,
  useCtpTradingSnapshot,
} from '../trading/provider/hooks';
import { resolveInstrumentPriceTick } from './instrument-price-tick';
import { showOrderNotice } from './order-notice';
import { isCombination } from './quoted-price';
import { resolveSingleOrderPrice } from './single-order-price';
import { createSingleOrderTicketDraft } from './single-ticket';
import type { TicketSource } from './ticket-draft';
import { passTradingGate } from './trading-gate';
import { useOpenOrderTicket } from './workspace-order-ticket';

export interface SingleOrderRequest {
  readonly side: OrderSide;
  readonly instrumentId: string;
  readonly exchangeId: string;
  /** For when neither the wanted price nor the market's is one; 0 for none. */
  readonly fallbackPrice: number;
  /** "mid" when absent */
  readonly defaultPriceMode?: PriceMode;
  /** A price that the user has pointed at. */
  readonly requestedPrice?: number;
  readonly openCloseMode?: PlaceOrderInput['openCloseMode'];
  readonly analyticsSource?: TicketSource;
  /** Whether the ticket offers to take its price from the market; true when absent. */
  readonly showPriceModes?: boolean;
}

/**
 * Opens a ticket for one lot on the active tab, at the market's price. Yields whether it was handed over; when it
 * was not, the user knows why.
 */
export function useOpenSingleOrderTicket(
  instruments: readonly Instrument[],
): (request: SingleOrderRequest) => boolean {
  const bus = useCtpMarketDataBus();
  const openTicket = useOpenOrderTicket();
  const readState = useCtpTradingSnapshot();
  const context = { session: useCtpSession(), accountName: useCtpAccountName(), instruments };
  // A key handler may hold on to the opener of an earlier drawing.
  const latest = useRef(context);
  useLayoutEffect(() => {
    latest.current = context;
  });

  return useCallback(
    (request) => {
      const { session, accountName, instruments: listed } = latest.current;
      const { side, instrumentId, exchangeId, defaultPriceMode = 'mid', showPriceModes = true } = request;
      if (!passTradingGate(session)) return false;
      if (!instrumentId || !exchangeId) return false;

      const instrumentsById = indexInstruments(listed);
      const productClass = instrumentsById.get(instrumentId)?.productClass ?? '';
      const tick = resolveInstrumentPriceTick(instrumentId, listed, readState().products);
      const legs = listedCombinationLegs(instrumentId, instrumentsById);
      const order = resolveSingleOrderPrice({
        ...{ side, tick, productClass, defaultPriceMode },
        market: readCombinationDisplayQuote(bus, instrumentId, legs, productClass),
        requestedPrice: request.requestedPrice,
        fallbackPrice: request.fallbackPrice,
      });
      if (!order) {
        showOrderNotice({ tone: 'error', title: '无法交易', description: '无法获取默认委托价格' });
        return false;
      }

      // The gateway cannot choose between opening and closing a combination.
      const openCloseMode = isCombination(productClass) ? undefined : request.openCloseMode;
      const draft = createSingleOrderTicketDraft({
        accountName,
        analyticsSource: request.analyticsSource,
        input: {
          ...{ instrumentId, exchangeId, direction: side === 'buy' ? 'LONG' : 'SHORT', offset: 'OPEN' },
          ...(openCloseMode && { openCloseMode }),
          ...{ priceType: 'LIMIT', price: order.price, volume: 1 },
          ...{ hedgeFlag: 'SPECULATION', timeInForce: 'GFD' },
        },
        instrumentName: instrumentId,
        ...{ productClass, priceStep: tick, side },
        ...(showPriceModes && { priceMode: order.priceMode }),
      });
      openTicket(showPriceModes ? draft : { ...draft, showPriceModes });
      return true;
    },
    [bus, openTicket, readState],
  );
}
