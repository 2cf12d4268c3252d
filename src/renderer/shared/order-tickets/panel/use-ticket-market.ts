import { useMemo } from 'react';
import type { PriceMode } from '@/ctp-trading/records/conditional-order';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { listedCombinationLegs } from '../../trading/instruments/combination-legs';
import { readCombinationDisplayQuote } from '../../trading/instruments/combination-quote';
import { useCtpMarketDataBus, useCtpTradingSnapshot } from '../../trading/provider/hooks';
import { resolveTicketPriceModePrice } from '../prices/price-modes';
import type { TicketLeg } from '../ticket/ticket-draft';

export type ResolvePriceModePrice = (mode: PriceMode, leg: TicketLeg) => number | undefined;

/** The price that the market gives a leg at this very moment, if any. */
export function useResolvePriceModePrice(): ResolvePriceModePrice {
  const bus = useCtpMarketDataBus();
  const readState = useCtpTradingSnapshot();
  return useMemo(
    () => (mode, leg) => {
      const { side, productClass = '', priceStep = 1 } = leg;
      const instrumentId = leg.instrumentId.trim();
      const legs = listedCombinationLegs(instrumentId, indexInstruments(readState().instruments));
      const market = readCombinationDisplayQuote(bus, instrumentId, legs, productClass);
      return resolveTicketPriceModePrice(side, mode, market, priceStep, productClass);
    },
    [bus, readState],
  );
}
