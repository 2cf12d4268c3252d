import type { InstrumentSeriesResult } from '@/strategy-core/attribution/strategy-positions';
import type { SaveTradeSpec } from '@/strategy-core/records/order-items';
import type { SeriesQuery } from '@/strategy-core/trades/profit-series';
import {
  CHART_PATHS,
  type InstrumentQuery,
  type InstrumentQueryBody,
  type InstrumentSeriesBody,
} from '../charts/charts-contract';
import { http } from '../client/api-client';
import { BATCH_REQUEST_TIMEOUT_MS } from '../client/service-contract';
import { servicePath } from '../client/service-path';
import {
  type CurrentPricesReply,
  type ExpiredLegPrices,
  type ExpiredPricesReply,
  type SavedTradesReply,
  TRADE_PATHS,
  type TradeRecord,
} from './trades-contract';

/** A strategy to be kept. */
export interface NewTrade extends SaveTradeSpec {
  name: string;
  description: string;
  group: string;
  isCustomName: boolean;
  overwrite: boolean;
  isPublic: boolean;
  userId: number;
}

const EXPIRED_BATCH_MAX = 100;
const INSTRUMENT_SERIES_BATCH_MAX = 50;

const inChunks = <T>(all: readonly T[], size: number): T[][] =>
  Array.from({ length: Math.ceil(all.length / size) }, (_, index) =>
    all.slice(index * size, (index + 1) * size),
  );

interface SeriesReply {
  /** None where the service has no series at all. */
  results?: InstrumentSeriesResult[] | null;
}

/** One answer for all instruments; the service takes but so many at once. */
async function postInstruments<T, Body extends object>(
  path: string,
  instruments: readonly T[],
  toBody: (some: T[]) => Body,
): Promise<{ results: InstrumentSeriesResult[] }> {
  const replies = inChunks(instruments, INSTRUMENT_SERIES_BATCH_MAX).map((some) =>
    post<SeriesReply>(path, toBody(some)),
  );
  return { results: (await Promise.all(replies)).flatMap(({ results }) => results ?? []) };
}

const post = <Reply>(path: string, body: object, timeout?: number) =>
  http<Reply>({ path, method: 'POST', body, timeout });

export const tradeApi = {
  listByCode: (tradeCode: string, signal?: AbortSignal) =>
    http<TradeRecord[]>({ path: TRADE_PATHS.byCode, params: { tradeCode }, signal }),
  getSavedTrades: (userId: number) => http<SavedTradesReply>({ path: TRADE_PATHS.saved, params: { userId } }),
  getCurrentPricesBatch: (codes: readonly string[]) =>
    post<CurrentPricesReply>(TRADE_PATHS.currentBatch, { codes }),
  getExpiredPrice: (code: string) =>
    http<ExpiredLegPrices>({ path: servicePath(TRADE_PATHS.expired, { code }) }),
  async getExpiredPricesBatch(codes: readonly string[]): Promise<ExpiredPricesReply> {
    const replies = inChunks(codes, EXPIRED_BATCH_MAX).map((some) =>
      post<ExpiredPricesReply>(TRADE_PATHS.expiredBatch, { codes: some }, BATCH_REQUEST_TIMEOUT_MS),
    );
    return Object.assign({}, ...(await Promise.all(replies)));
  },
  /** What the instruments were worth over a stretch of time. */
  getInstrumentSeriesBatch: ({ instruments, freq, startTime, endTime }: SeriesQuery) =>
    postInstruments(
      CHART_PATHS.instrumentSeriesBatch,
      instruments,
      (some): InstrumentSeriesBody => ({
        instruments: some,
        freq,
        start_time: startTime,
        end_time: endTime,
      }),
    ),
  /** The same, each over a time of its own. */
  getInstrumentQueryBatch: (queries: readonly InstrumentQuery[]) =>
    postInstruments(
      CHART_PATHS.instrumentQueryBatch,
      queries,
      (some): InstrumentQueryBody => ({ instrument_queries: some }),
    ),
  updateName: (tradeCode: string, name: string) =>
    http({ path: TRADE_PATHS.updateName, method: 'PUT', body: { name, tradeCode } }),
  confirmClose: (tradeCode: string, updatedStrategy: SaveTradeSpec['strategy']) =>
    post(TRADE_PATHS.confirmClose, { tradeCode, updatedStrategy }),
  delete: (tradeCode: string) => http({ path: TRADE_PATHS.delete, method: 'DELETE', params: { tradeCode } }),
  deleteBatch: (tradeCodes: readonly string[]) =>
    post(TRADE_PATHS.deleteBatch, { tradeCodes }, BATCH_REQUEST_TIMEOUT_MS),
  save: (trade: NewTrade) => post<TradeRecord>(TRADE_PATHS.save, trade),
};
