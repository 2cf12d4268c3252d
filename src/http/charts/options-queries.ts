/*
 * Gives the query options for the expected moves of one underlying and expiry. The key is built
 * separately in `optionsKeys`, so a cache entry can be addressed without building the query.
 */
import { queryOptions } from '@tanstack/react-query';
import { SECOND_MS } from '@/shared-core/clock';
import { http } from '../client/api-client';
import { servicePath } from '../client/service-path';
import { CHART_PATHS, type ExpectedMovesReply } from './charts-contract';

/**
 * For 30 seconds after a fetch the cached answer counts as fresh and a newly mounted reader causes
 * no request.
 */
const EXPECTED_MOVES_STALE_TIME = 30 * SECOND_MS;

export const optionsKeys = {
  expectedMoves: (productUnd: string, exp: string) => ['options', 'expected-moves', productUnd, exp] as const,
};

export const optionsQueries = {
  /** How far the options of a month expect their underlying to go until they expire. */
  expectedMoves: (productUnd: string, exp: string) =>
    queryOptions({
      queryKey: optionsKeys.expectedMoves(productUnd, exp),
      queryFn: ({ signal }) =>
        http<ExpectedMovesReply>({
          path: servicePath(CHART_PATHS.expectedMoves, { product: productUnd, exp }),
          signal,
        }),
      staleTime: EXPECTED_MOVES_STALE_TIME,
    }),
};
