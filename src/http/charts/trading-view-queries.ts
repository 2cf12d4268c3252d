/*
 * Query options for looking up one symbol and for searching symbols, both served by
 * `tradingViewApi`. Symbol data stay fresh for a day, search results for ten seconds.
 */
import { queryOptions } from '@tanstack/react-query';
import { DAY_MS, SECOND_MS } from '@/shared-core/clock';
import { type SymbolSearch, tradingViewApi } from './chart-api';

export const SEARCH_SYMBOLS_STALE_TIME = 10 * SECOND_MS;

/**
 * `all()` is a prefix of the other two keys, so invalidating it reaches both kinds of entry.
 */
export const tradingViewKeys = {
  all: () => ['trading-view'] as const,
  symbol: (symbol: string) => ['trading-view', 'symbol', symbol] as const,
  // Query keys are hashed by content: equal `params` share an entry even as separate objects.
  searchSymbols: (params: SymbolSearch) => ['trading-view', 'search-symbols', params] as const,
};

export const tradingViewQueries = {
  /** What the service knows of a contract: its sessions, its decimals. */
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
