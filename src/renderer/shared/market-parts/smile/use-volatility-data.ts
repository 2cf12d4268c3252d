import { type RefetchOptions, useQuery } from '@tanstack/react-query';
import { useCallback, useMemo } from 'react';
import { liveWhileTrading } from '@/http/client/poll-while-trading';
import { marketQueries } from '@/http/market/market-queries';
import { volatilityQueries } from '@/http/volatility/volatility-queries';
import { SECOND_MS } from '@/shared-core/clock';
import { readVolatilityData } from './read-expiry-data';

interface Rhythm {
  autoRefresh?: boolean;
  refreshInterval?: number;
  onlyRefreshInTradeTime?: boolean;
  /** Loads at once; else only when asked. */
  immediate?: boolean;
}

/** A product's smiles and its futures by month. After a failed refresh the data before it stay. */
export function useVolatilityData(
  productUnd: string | null | undefined,
  {
    autoRefresh = false,
    refreshInterval = 30 * SECOND_MS,
    onlyRefreshInTradeTime = false,
    immediate = true,
  }: Rhythm = {},
) {
  const product = productUnd ?? '';
  const rhythm = {
    enabled: immediate && product !== '',
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
    ...(autoRefresh &&
      (onlyRefreshInTradeTime ? liveWhileTrading(refreshInterval) : { refetchInterval: refreshInterval })),
  } as const;
  const surface = useQuery({ ...volatilityQueries.surface(product), ...rhythm });
  const futures = useQuery({ ...marketQueries.futureTermStructure(product), ...rhythm });

  const [refetchSurface, refetchFutures] = [surface.refetch, futures.refetch];
  const refetch = useCallback(
    async (options?: RefetchOptions) => {
      if (product !== '') await Promise.all([refetchSurface(options), refetchFutures(options)]);
    },
    [product, refetchSurface, refetchFutures],
  );
  const { data } = surface;
  const outdated = [surface, futures].filter((query) => query.isRefetchError);
  return {
    volatilityData: useMemo(() => (data ? readVolatilityData(data) : undefined), [data]),
    futureData: futures.data,
    /** Something is missing, and the last attempt to load it has failed. */
    isError: (surface.isError && !data) || (futures.isError && !futures.data),
    /** When the older of the data came that could not be renewed. */
    outdatedSince: outdated.length > 0 ? Math.min(...outdated.map((query) => query.dataUpdatedAt)) : null,
    refetch,
  };
}
