import { useMemo } from 'react';
import { useCtpMarketDataBus, useCtpTradingSnapshot } from '../../../shared/trading/provider/hooks';
import type { Market } from './model/live-figures';

/** Prices and catalogue as they are when they are read; nothing is drawn anew for them. */
export function useLiveMarket(): Market {
  const bus = useCtpMarketDataBus();
  const readState = useCtpTradingSnapshot();
  return useMemo(
    () => ({
      get instruments() {
        return readState().instruments;
      },
      get products() {
        return readState().products;
      },
      getLatest: (instrumentId: string) => bus.getLatest(instrumentId),
    }),
    [bus, readState],
  );
}
