/*
 * Builds TanStack Query options for four kinds of chart history. A caller picks a builder from
 * `historyQueries` and passes it a `HistoryRequest`; the builder wraps the matching `chartApi`
 * call and hands it to `historyQuery`, which adds the cache key and a caching policy that the four
 * share.
 */
import { queryOptions } from '@tanstack/react-query';
import { filterFlatKlinePlaceholders } from '@/shared-core/series/history-bars';
import { chartApi } from './chart-api';

export interface HistoryRequest {
  ticker: string;
  resolution: string;
  /** Unix seconds. */
  from: number;
  to: number;
}

type HistoryName = 'kline-history' | 'atmv-history' | 'skew-history' | 'rv22-history';

/** A span that has passed does not change any more. */
function historyQuery<Reply>(
  name: HistoryName,
  fetch: (signal: AbortSignal) => Promise<Reply>,
  key: HistoryRequest,
) {
  // With infinite staleness and these refetches off, a loaded span is kept as it is. A span
  // reaching past the present would therefore stay cached half filled.
  return queryOptions({
    queryKey: ['chart', name, key.ticker, key.resolution, key.from, key.to] as const,
    queryFn: ({ signal }) => fetch(signal),
    staleTime: Number.POSITIVE_INFINITY,
    refetchOnMount: false,
    refetchOnReconnect: false,
    refetchOnWindowFocus: false,
  });
}

/**
 * The order has to match the positional parameters of the `chartApi` methods, which take the
 * signal last.
 */
const spanOf = ({ ticker, resolution, from, to }: HistoryRequest) => [ticker, resolution, from, to] as const;

export const historyQueries = {
  klineHistory: (request: HistoryRequest) =>
    historyQuery(
      'kline-history',
      async (signal) => {
        const reply = await chartApi.getKlineHistory(...spanOf(request), signal);
        // Filtering here puts the cleaned bars into the cache. A reply without `data` passes
        // unchanged.
        return reply?.data ? { ...reply, data: filterFlatKlinePlaceholders(reply.data) } : reply;
      },
      request,
    ),
  atmvHistory: (request: HistoryRequest) =>
    historyQuery('atmv-history', (signal) => chartApi.getAtmvHistory(...spanOf(request), signal), request),
  skewHistory: (request: HistoryRequest) =>
    historyQuery('skew-history', (signal) => chartApi.getSkewHistory(...spanOf(request), signal), request),
  rv22History: (request: HistoryRequest) =>
    historyQuery('rv22-history', (signal) => chartApi.getRv22History(...spanOf(request), signal), request),
};
