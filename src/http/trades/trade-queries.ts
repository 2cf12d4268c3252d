import { keepPreviousData, queryOptions } from '@tanstack/react-query';
import { getCalendarTimeWindow, type TimeRange, type TimeWindow } from '@/shared-core/calendar/query-windows';
import { getFrequencyMinutes } from '@/shared-core/calendar/series-time';
import { formatTime, MINUTE_MS, SECOND_MS } from '@/shared-core/clock';
import {
  calculateSingleTradeProfitSeries,
  convertTradesToInstruments,
  type FetchedProfitSeries,
  fetchProfitDataSeries,
  resolveTimeSeriesQueryRangeAndFrequency,
} from '@/strategy-core/trades/profit-series';
import {
  buildSavedTradeSnapshot,
  isExpiredOverThirtyDays,
  isTradeExpired,
} from '@/strategy-core/trades/saved-trades';
import type { ExpiredPriceMap, PriceMap } from '@/strategy-core/trades/trade-metrics';
import { getTradeItems, type SavedTrade } from '@/strategy-core/trades/trade-types';
import { liveWhileTrading } from '../client/poll-while-trading';
import { marketQueries } from '../market/market-queries';
import { tradeApi } from './trade-api';
import { type PortfolioProfitRequest, tradeKeys } from './trade-keys';
import type { TradeRecord } from './trades-contract';

const SAVED_TRADE_SNAPSHOT_STALE_TIME = 60 * SECOND_MS;
const PRICE_UPDATE_INTERVAL = 10 * SECOND_MS;

interface PriceContext {
  currentPrices: PriceMap | null;
  expiredPrices: ExpiredPriceMap | null;
}

/** What trades would have made, and the days on which nothing was traded. */
export interface PortfolioProfitSeries extends FetchedProfitSeries {
  holidays: readonly string[];
}

const NO_PRICES: PriceContext = { currentPrices: null, expiredPrices: null };

/** A series with a point every few minutes is fresh for as long. */
function staleTimeOf(trades: readonly SavedTrade[], sessionRange: TimeWindow): number {
  const { freq } = resolveTimeSeriesQueryRangeAndFrequency(trades, sessionRange);
  return (getFrequencyMinutes(freq) ?? 0) * MINUTE_MS;
}

async function fetchTradeProfitSeries(trade: SavedTrade) {
  if (getTradeItems(trade).length === 0) throw new Error('该交易没有包含任何期权项');
  const instruments = convertTradesToInstruments([trade]);
  if (instruments.length === 0) throw new Error('不支持已有交易的数据格式。请尝试保存新的交易再试。');
  const endTime = trade.closedAt ?? formatTime(Date.now());
  const window = { startTime: trade.created ?? endTime, endTime };
  const { freq } = resolveTimeSeriesQueryRangeAndFrequency([trade], window);
  const { results } = await tradeApi.getInstrumentSeriesBatch({ instruments, freq, ...window });
  return calculateSingleTradeProfitSeries(trade, results);
}

/** The prices that tell what a trade is worth, or was worth at its end. */
async function fetchPriceContext(trade: TradeRecord): Promise<PriceContext> {
  const { code, closedAt, expiration } = trade;
  if (closedAt || isExpiredOverThirtyDays(expiration)) return NO_PRICES;
  if (isTradeExpired(expiration)) {
    return { ...NO_PRICES, expiredPrices: await tradeApi.getExpiredPrice(code) };
  }
  const prices = await tradeApi.getCurrentPricesBatch([code]);
  return { ...NO_PRICES, currentPrices: prices[code] ?? trade.currentPrices ?? null };
}

export const tradeQueries = {
  byCode: (tradeCode: string) =>
    queryOptions({
      queryKey: tradeKeys.byCode(tradeCode),
      queryFn: ({ signal }) => tradeApi.listByCode(tradeCode, signal),
    }),
  savedList: (userId: number) =>
    queryOptions({
      queryKey: tradeKeys.savedList(userId),
      queryFn: async () => (await tradeApi.getSavedTrades(userId)).strategies,
      staleTime: SAVED_TRADE_SNAPSHOT_STALE_TIME,
    }),
  /** The user's trades with what they are worth. */
  savedSnapshot: (userId: number) =>
    queryOptions({
      queryKey: tradeKeys.savedSnapshot(userId),
      queryFn: async () =>
        buildSavedTradeSnapshot((await tradeApi.getSavedTrades(userId)).strategies, tradeApi),
      staleTime: SAVED_TRADE_SNAPSHOT_STALE_TIME,
    }),
  /** What the user's running trades have made over the last days. */
  savedProfitSeries: (userId: number, activeRange: TimeRange, positions: readonly SavedTrade[]) =>
    queryOptions({
      queryKey: tradeKeys.savedProfitSeries(userId, activeRange, positions),
      queryFn: async () => {
        const { profitData } = await fetchProfitDataSeries({
          trades: positions,
          requestedSessionRange: getCalendarTimeWindow(activeRange),
          queryFn: tradeApi.getInstrumentSeriesBatch,
        });
        return { profitData };
      },
      staleTime: staleTimeOf(positions, getCalendarTimeWindow(activeRange)),
    }),
  /** What one trade has made since it was opened. */
  profitSeries: (trade: SavedTrade) =>
    queryOptions({
      queryKey: tradeKeys.profitSeries(trade),
      queryFn: () => fetchTradeProfitSeries(trade),
      staleTime: 0,
      retry: false,
    }),
  /** What the trades would have made over a stretch of time, and why. The last answer stays until the next is there. */
  portfolioProfitSeries: (request: PortfolioProfitRequest) =>
    queryOptions({
      queryKey: tradeKeys.portfolioProfitSeries(request),
      queryFn: async ({ client }): Promise<PortfolioProfitSeries> => {
        const holidays = await client.fetchQuery(marketQueries.holidays());
        const series = await fetchProfitDataSeries({
          trades: request.trades,
          requestedSessionRange: request.sessionRange,
          queryFn: tradeApi.getInstrumentSeriesBatch,
          holidays,
          useSeriesFirstPointAsBasis: true,
        });
        return { ...series, holidays };
      },
      staleTime: staleTimeOf(request.trades, request.sessionRange),
      retry: false,
      placeholderData: keepPreviousData,
    }),
  priceContext: (trade: TradeRecord) =>
    queryOptions({
      queryKey: tradeKeys.priceContext(trade),
      queryFn: () => fetchPriceContext(trade),
      staleTime: 0,
      retry: false,
      ...liveWhileTrading(PRICE_UPDATE_INTERVAL),
    }),
};
