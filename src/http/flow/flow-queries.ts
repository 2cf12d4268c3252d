import {
  infiniteQueryOptions,
  keepPreviousData,
  type QueryClient,
  queryOptions,
} from '@tanstack/react-query';
import { isTradeTime } from '@/shared-core/calendar/trade-time';
import { MINUTE_MS, SECOND_MS } from '@/shared-core/clock';
import { flowApi, type RankingPage } from './flow-api';
import type { RankingBody, RankingCondition } from './flow-contract';

type PageParams = Partial<RankingBody>;
type ScannerParams = PageParams & { scannerType: string };

const FLOW_RANKING_STALE_TIME = 5 * MINUTE_MS;
export const FLOW_RANKING_REFRESH_SECONDS = 30;

/** Figures of an open market grow old; those from after the close stay as they are. */
const staleTime = ({ state }: { state: { dataUpdatedAt: number } }) =>
  isTradeTime(state.dataUpdatedAt) ? FLOW_RANKING_REFRESH_SECONDS * SECOND_MS : FLOW_RANKING_STALE_TIME;

export const flowKeys = {
  all: () => ['flow'] as const,
  ranking: (conditions: readonly RankingCondition[], keywords = '') =>
    ['flow', 'ranking', conditions, keywords] as const,
  rankingPage: (params: PageParams) => ['flow', 'rankingPage', params] as const,
  scannerPage: (params: ScannerParams) => ['flow', 'scannerPage', params] as const,
  // Another user may sign in at the same window.
  savedFilters: (userId: string) => ['flow', 'saved-filters', userId] as const,
  columnSettings: (userId: string) => ['flow', 'column-settings', userId] as const,
};

/** Until a page comes short, or all that there are have been loaded. */
export function nextRankingPage(last: RankingPage, pages: readonly RankingPage[]): number | undefined {
  const loaded = pages.reduce((sum, { data }) => sum + data.length, 0);
  return loaded >= last.totalCount || last.data.length < last.pageSize ? undefined : last.page + 1;
}

export const flowQueries = {
  /** The ranking of options as one list that grows. */
  ranking: (conditions: readonly RankingCondition[] = [], keywords?: string) =>
    infiniteQueryOptions({
      queryKey: flowKeys.ranking(conditions, keywords),
      queryFn: ({ pageParam, signal }) =>
        flowApi.getRankingPage({ conditions, keywords, page: pageParam }, signal),
      initialPageParam: 1,
      getNextPageParam: nextRankingPage,
      retry: false,
      staleTime,
    }),
  /** One page of the ranking of options; the last one stays while another loads. */
  rankingPage: ({ conditions = [], ...params }: PageParams) =>
    queryOptions({
      queryKey: flowKeys.rankingPage({ conditions, ...params }),
      queryFn: ({ signal }) => flowApi.getRankingPage({ conditions, ...params }, signal),
      retry: false,
      staleTime,
      placeholderData: keepPreviousData,
    }),
  /** The rows of one scanner never stand under another's name. */
  scannerPage: ({ conditions = [], scannerType, ...params }: ScannerParams) =>
    queryOptions({
      queryKey: flowKeys.scannerPage({ conditions, scannerType, ...params }),
      queryFn: ({ signal }) => flowApi.getScannerPage(scannerType, { conditions, ...params }, signal),
      retry: false,
      staleTime,
      placeholderData: (rows, query) => (query?.queryKey[2].scannerType === scannerType ? rows : undefined),
    }),
  savedFilters: (userId: string) =>
    queryOptions({ queryKey: flowKeys.savedFilters(userId), queryFn: flowApi.getSavedFilters }),
  columnSettings: (userId: string) =>
    queryOptions({ queryKey: flowKeys.columnSettings(userId), queryFn: flowApi.getColumnSettings }),
};

export const flowInvalidation = {
  savedFilters: (client: QueryClient, userId: string) =>
    client.invalidateQueries({ queryKey: flowKeys.savedFilters(userId), exact: true }),
};
