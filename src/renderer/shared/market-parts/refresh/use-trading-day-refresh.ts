import { useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { chartKeys } from '@/http/charts/charts-queries';
import { optionsKeys } from '@/http/charts/options-queries';
import { marketKeys } from '@/http/market/market-keys';
import { referenceKeys } from '@/http/reference/reference-queries';
import { volatilityKeys } from '@/http/volatility/volatility-queries';
import { onTradingDayFetch } from './trading-day-start';

/**
 * What holds for one trading day: previous closes, yesterday's smiles, warehouse receipts, and with the catalogues the
 * main months.
 */
const OF_ONE_DAY = [
  marketKeys.dto('').slice(0, 2),
  marketKeys.lastBars([]).slice(0, 2),
  marketKeys.lastBar('').slice(0, 2),
  marketKeys.warehouseHistory('').slice(0, 2),
  marketKeys.warehouseSeasonalHistory([]).slice(0, 2),
  chartKeys.optionChainSnapshots(),
  optionsKeys.expectedMoves('', '').slice(0, 2),
  volatilityKeys.yesterdaySurface('', '').slice(0, 2),
  referenceKeys.productProfiles(),
  referenceKeys.futureProfiles(),
];

/** Loads anew what is on the screen when another trading day begins. For the frame of the window. */
export function useTradingDayRefresh(): void {
  const client = useQueryClient();
  useEffect(
    () =>
      onTradingDayFetch(() => {
        for (const queryKey of OF_ONE_DAY) void client.invalidateQueries({ queryKey });
      }),
    [client],
  );
}
