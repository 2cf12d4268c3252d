import { keepPreviousData, queryOptions } from '@tanstack/react-query';
import { MINUTE_MS } from '@/shared-core/clock';
import { http } from '../client/api-client';
import { FLOW_PATHS, type RankingBody, type RankingReply } from './flow-contract';

export const FLOW_RANKING_STALE_TIME = 5 * MINUTE_MS;

export const flowKeys = {
  rankingPage: (params: Partial<RankingBody>) => ['flow', 'rankingPage', params] as const,
};

export const flowQueries = {
  /** One page of the ranking of options; the last one stays while another loads. */
  rankingPage: ({ conditions = [], ...params }: Partial<RankingBody>) =>
    queryOptions({
      queryKey: flowKeys.rankingPage({ conditions, ...params }),
      queryFn: ({ signal }) =>
        http<RankingReply>({
          path: FLOW_PATHS.ranking,
          method: 'POST',
          body: { conditions, ...params },
          signal,
        }),
      retry: false,
      staleTime: FLOW_RANKING_STALE_TIME,
      placeholderData: keepPreviousData,
    }),
};
