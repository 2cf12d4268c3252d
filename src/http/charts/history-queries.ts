import { queryOptions } from '@tanstack/react-query';
import { DAY_MS, SECOND_MS } from '@/shared-core/clock';
import { filterFlatKlinePlaceholders } from '@/shared-core/series/history-bars';
import { chartApi, type SymbolSearch, tradingViewApi } from './chart-api';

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
  return queryOptions({
    queryKey: ['chart', name, key.ticker, key.resolution, key.from, key.to] as const,
    queryFn: ({ signal }) => fetch(signal),
    staleTime: Number.POSITIVE_INFINITY,
    refetchOnMount: false,
    refetchOnReconnect: false,
    refetchOnWindowFocus: false,
  });
}

const spanOf = ({ ticker, resolution, from, to }: HistoryRequest) => [ticker, resolution, from, to] as const;

export const historyQueries = {
  klineHistory: (request: HistoryRequest) =>
    historyQuery(
      'kline-history',
      async (signal) => {
        const reply = await chartApi.getKlineHistory(...spanOf(request), signal);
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

export const SEARCH_SYMBOLS_STALE_TIME = 10 * SECOND_MS;

export const tradingViewKeys = {
  all: () => ['trading-view'] as const,
  symbol: (symbol: string) => [...tradingViewKeys.all(), 'symbol', symbol] as const,
  searchSymbols: (params: SymbolSearch) => [...tradingViewKeys.all(), 'search-symbols', params] as const,
};

export const tradingViewQueries = {
  symbol: (symbol: string) =>
    queryOptions({
      queryKey: tradingViewKeys.symbol(symbol),
      queryFn: ({ signal }) => tradingViewApi.getSymbol(symbol, signal),
      staleTime: DAY_MS,
    }),
  searchSymbols: (params: SymbolSearch) =>
    queryOptions({
      queryKey: tradingViewKeys.searchSymbols(params),
      queryFn: ({ signal }) => tradingViewApi.searchSymbols(params, signal),
      staleTime: SEARCH_SYMBOLS_STALE_TIME,
    }),
};
