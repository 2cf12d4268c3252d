import { useMemo } from 'react';
import { useLiveMarket } from '../positions/use-live-market';
import type { RiskMarket } from './live-risk';
import type { GreeksStore } from './use-position-risk-greeks';

/** Prices and greeks as they are when they are read. */
export function useRiskMarket(greeks: GreeksStore): RiskMarket {
  const market = useLiveMarket();
  return useMemo(
    () => ({
      get instruments() {
        return market.instruments;
      },
      get products() {
        return market.products;
      },
      getLatest: market.getLatest,
      readGreeks: () => greeks.getState().byInstrumentId,
    }),
    [market, greeks],
  );
}
