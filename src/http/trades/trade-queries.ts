import { queryOptions } from '@tanstack/react-query';
import type { SavedTrade } from '@/strategy-core/trades/trade-types';
import { http } from '../client/api-client';
import { TRADE_PATHS } from './trades-contract';

/** A saved trade with what the service adds to its prices. */
export interface TradeRecord extends SavedTrade {
  name: string;
  description?: string | null;
  /** The template that it was built from. */
  definitionId?: number | null;
}

export const tradeKeys = {
  all: () => ['trade'] as const,
  byCode: (tradeCode: string) => ['trade', 'by-code', tradeCode] as const,
};

export const tradeApi = {
  listByCode: (tradeCode: string, signal?: AbortSignal) =>
    http<TradeRecord[]>({ path: TRADE_PATHS.byCode, params: { tradeCode }, signal }),
};

export const tradeQueries = {
  byCode: (tradeCode: string) =>
    queryOptions({
      queryKey: tradeKeys.byCode(tradeCode),
      queryFn: ({ signal }) => tradeApi.listByCode(tradeCode, signal),
    }),
};
