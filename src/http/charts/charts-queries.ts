import { queryOptions } from '@tanstack/react-query';
import { MINUTE_MS, SECOND_MS } from '@/shared-core/clock';
import { withUnderlyingKey } from '@/strategy-core/instruments/market-checks';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import { http } from '../client/api-client';
import { liveWhileTrading } from '../client/poll-while-trading';
import { servicePath } from '../client/service-path';
import { CACHE_TTL } from '../market/cache-lifetimes';
import { fetchMarketDto } from '../market/market-api';
import { marketApi } from '../market/market-queries';
import { CHART_PATHS, type UnderlyingSeriesReply } from './charts-contract';
import { fetchOptionSeriesWithUnderlying, type OptionSeriesRequest } from './option-series';

export const OPTION_SERIES_STALE_TIME = 30 * SECOND_MS;

export const chartKeys = {
  all: () => ['chart'] as const,
  optionChainSnapshots: () => ['chart', 'option-chain-snapshot'] as const,
  optionChainSnapshot: ({ productUnd, expiration }: OptionChainRequest) =>
    ['chart', 'option-chain-snapshot', productUnd, expiration] as const,
  optionSeriesWithUnderlying: ({ option, productOpt, productUnd, selectedRange }: OptionSeriesRequest) =>
    [
      ...(['chart', 'option-series-with-underlying', productOpt, productUnd] as const),
      ...([option?.exp, option?.right, option?.strike, selectedRange] as const),
    ] as const,
  underlyingSeries: (productUnd: string, exp: string) =>
    ['chart', 'underlying-series', productUnd, exp] as const,
};

export interface OptionChainRequest {
  productUnd: string | null | undefined;
  expiration: string | null | undefined;
}

/** The market data object of one month, or null where there is none. */
export async function fetchOptionChainSnapshot(
  { productUnd, expiration }: OptionChainRequest,
  signal?: AbortSignal,
): Promise<MarketDataDto | null> {
  if (!productUnd || !expiration) return null;
  const dto = await fetchMarketDto<MarketDataDto>(marketApi, productUnd, [expiration], signal);
  return dto && withUnderlyingKey(productUnd, expiration, dto);
}

export const chartQueries = {
  /** Loaded once a trading day: from then on the quotes come live. */
  optionChainSnapshot: (request: OptionChainRequest) =>
    queryOptions({
      queryKey: chartKeys.optionChainSnapshot(request),
      queryFn: ({ signal }) => fetchOptionChainSnapshot(request, signal),
    }),
  /** The running trading day of a month's underlying by the minute, with the volatility at the money. */
  underlyingSeries: (productUnd: string, exp: string) =>
    queryOptions({
      queryKey: chartKeys.underlyingSeries(productUnd, exp),
      queryFn: ({ signal }) =>
        http<UnderlyingSeriesReply>({
          path: servicePath(CHART_PATHS.underlyingSeries, { product: productUnd, exp }),
          params: { freq: '1m' },
          signal,
        }),
      staleTime: CACHE_TTL.REALTIME,
      ...liveWhileTrading(MINUTE_MS),
    }),
  optionSeriesWithUnderlying: (request: OptionSeriesRequest) =>
    queryOptions({
      queryKey: chartKeys.optionSeriesWithUnderlying(request),
      queryFn: ({ signal }) => fetchOptionSeriesWithUnderlying(request, signal),
      staleTime: OPTION_SERIES_STALE_TIME,
    }),
};
