import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useCallback, useMemo } from 'react';
import { createStablePriceVolatilityCodes } from '@/http/market/market-keys';
import { marketQueries } from '@/http/market/market-queries';
import { MINUTE_MS } from '@/shared-core/clock';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { DailyOhlcRecord } from '@/shared-core/series/history-bars';
import { createDataviewSubscriptions } from './dataview-subscriptions';
import { type LivePrices, useWatchlistDataview } from './use-watchlist-dataview';

type BarsBySymbol = ReadonlyMap<string, DailyOhlcRecord>;

interface MarketBarsOptions {
  enabled?: boolean;
  productProfiles?: readonly ProductProfile[];
  dataviewEnabled?: boolean;
}

const NO_BARS: BarsBySymbol = new Map();
const NO_PROFILES: readonly ProductProfile[] = [];

/** The service's bars may be this old when they come. */
const BARS_AGE_MS = MINUTE_MS;

/**
 * Closes the bars at the live prices. A live price without a bar adds none; one from well before the bars were
 * fetched says less than they do.
 */
function applyLivePrices(bars: BarsBySymbol, prices: LivePrices, fetchedAt: number): BarsBySymbol {
  if (Object.keys(prices).length === 0) return bars;
  return new Map(
    [...bars].map(([symbol, bar]) => {
      const live = prices[symbol];
      return [symbol, live && live.time >= fetchedAt - BARS_AGE_MS ? { ...bar, close: live.value } : bar];
    }),
  );
}

/** Today's bar of each symbol, its close kept live. */
export function useMarketBars(
  symbols: readonly string[],
  { enabled = true, productProfiles = NO_PROFILES, dataviewEnabled = true }: MarketBarsOptions = {},
) {
  const symbolsKey = createStablePriceVolatilityCodes(symbols).join();
  const codes = useMemo(() => (symbolsKey ? symbolsKey.split(',') : []), [symbolsKey]);
  const active = enabled && codes.length > 0;

  const query = marketQueries.lastBars(codes);
  const {
    data: bars = NO_BARS,
    dataUpdatedAt,
    isFetching,
    isPending,
  } = useQuery({ ...query, enabled: active });
  const subscriptions = useMemo(
    () => createDataviewSubscriptions(codes, productProfiles),
    [codes, productProfiles],
  );
  const prices = useWatchlistDataview(subscriptions, active && dataviewEnabled);

  const queryClient = useQueryClient();
  const refetch = useCallback(
    () => queryClient.invalidateQueries({ queryKey: marketQueries.lastBars(codes).queryKey }),
    [queryClient, codes],
  );
  return {
    lastBarsBySymbol: useMemo(
      () => applyLivePrices(bars, prices, dataUpdatedAt),
      [bars, prices, dataUpdatedAt],
    ),
    isRefreshing: isFetching && !isPending,
    refetch,
  };
}
