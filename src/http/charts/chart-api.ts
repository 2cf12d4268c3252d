import { recordsIn, toTextOrNull } from '@/shared-core/records';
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

/** What has no ticker goes by its name. */
const withTicker = (info: SymbolInfoRecord): SymbolInfoRecord => ({
  ...info,
  ticker: toTextOrNull(info.ticker)?.trim() ?? info.name,
});

export const tradingViewApi = {
  getSymbol: async (symbol: string, signal?: AbortSignal) => {
    const info = await http<SymbolInfoRecord>({ path: servicePath(CHART_PATHS.symbol, { symbol }), signal });
    return info && withTicker(info);
  },
  searchSymbols: async (params: SymbolSearch, signal?: AbortSignal): Promise<SearchSymbolsReply> => {
    const reply = await http<SearchSymbolsReply>({ path: CHART_PATHS.searchSymbols, params, signal });
    return { data: recordsIn(reply?.data ?? []).map(withTicker) };
  },
};
