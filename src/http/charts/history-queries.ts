import { queryOptions } from '@tanstack/react-query';
import { filterFlatKlinePlaceholders } from '@/shared-core/series/history-bars';
import { chartApi } from './chart-api';

/** Between two Unix seconds. Whoever asks takes whole days, or every second would be another history. */
export interface HistoryRequest {
  readonly ticker: string;
  readonly resolution: string;
  readonly from: number;
  readonly to: number;
}

/** A history does not grow old; who needs the running day asks for another span. */
const KEPT = {
  staleTime: Number.POSITIVE_INFINITY,
  refetchOnMount: false,
  refetchOnReconnect: false,
  refetchOnWindowFocus: false,
} as const;

const keyOf = (kind: string, { ticker, resolution, from, to }: HistoryRequest) =>
  ['chart', kind, ticker, resolution, from, to] as const;

export const historyQueries = {
  kline: (request: HistoryRequest) =>
    queryOptions({
      ...KEPT,
      queryKey: keyOf('kline-history', request),
      queryFn: async ({ signal }) => {
        const { ticker, resolution, from, to } = request;
        const reply = await chartApi.getKlineHistory(ticker, resolution, from, to, signal);
        return reply?.data ? { ...reply, data: filterFlatKlinePlaceholders(reply.data) } : reply;
      },
    }),
  atmv: (request: HistoryRequest) =>
    queryOptions({
      ...KEPT,
      queryKey: keyOf('atmv-history', request),
      queryFn: ({ signal }) => {
        const { ticker, resolution, from, to } = request;
        return chartApi.getAtmvHistory(ticker, resolution, from, to, signal);
      },
    }),
};
