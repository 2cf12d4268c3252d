import { http } from '../client/api-client';
import { servicePath } from '../client/service-path';
import {
  CHART_PATHS,
  type HistoryQuery,
  type HistoryReply,
  type SearchSymbolsReply,
  type SymbolInfoRecord,
  type VolatilityHistoryReply,
} from './charts-contract';

const history =
  <Reply>(path: string) =>
  (ticker: string, resolution: string, from: number, to: number, signal?: AbortSignal) => {
    const params = { from, resolution, symbol: ticker, to } satisfies HistoryQuery;
    return http<Reply>({ path, params, signal });
  };

/** Histories between two Unix seconds. */
export const chartApi = {
  getKlineHistory: history<HistoryReply>(CHART_PATHS.history),
  getAtmvHistory: history<VolatilityHistoryReply>(CHART_PATHS.atmvHistory),
  getSkewHistory: history<VolatilityHistoryReply>(CHART_PATHS.skewHistory),
  getRv22History: history<VolatilityHistoryReply>(CHART_PATHS.rv22History),
};

export type SymbolSearch = Readonly<Record<string, string | number | boolean>>;

export const tradingViewApi = {
  getSymbol: (symbol: string, signal?: AbortSignal) =>
    http<SymbolInfoRecord>({ path: servicePath(CHART_PATHS.symbol, { symbol }), signal }),
  searchSymbols: (params: SymbolSearch, signal?: AbortSignal) =>
    http<SearchSymbolsReply>({ path: CHART_PATHS.searchSymbols, params, signal }),
};
