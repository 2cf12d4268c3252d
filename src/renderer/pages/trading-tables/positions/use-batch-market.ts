import { useMemo } from 'react';
import { resolveInstrumentPriceTick } from '../../../shared/order-tickets/prices/instrument-price-tick';
import type { BatchMarket } from './model/batch-orders';
import { useLiveMarket } from './use-live-market';

/** Where the orders of a batch take their prices from. */
export function useBatchMarket(): BatchMarket {
  const market = useLiveMarket();
  return useMemo(
    () => ({
      getMarket: market.getLatest,
      getPriceTick: (id) => resolveInstrumentPriceTick(id, market.instruments, market.products),
    }),
    [market],
  );
}
