import { queryOptions } from '@tanstack/react-query';
import { withUnderlyingKey } from '@/strategy-core/instruments/market-checks';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import { fetchMarketDto } from '../market/market-api';
import { marketApi } from '../market/market-queries';

export const chartKeys = {
  all: () => ['chart'] as const,
  optionChainSnapshots: () => ['chart', 'option-chain-snapshot'] as const,
  optionChainSnapshot: ({ productUnd, expiration }: OptionChainRequest) =>
    ['chart', 'option-chain-snapshot', productUnd, expiration] as const,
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
      staleTime: Number.POSITIVE_INFINITY,
    }),
};
