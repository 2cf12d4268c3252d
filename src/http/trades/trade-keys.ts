import type { TimeRange, TimeWindow } from '@/shared-core/calendar/query-windows';
import { readStrategyItems } from '@/strategy-core/records/order-items';
import type { SavedTrade, TradeItem } from '@/strategy-core/trades/trade-types';
import type { TradeRecord } from './trades-contract';

export interface PortfolioProfitRequest {
  trades: readonly SavedTrade[];
  sessionRange: TimeWindow;
}

/** Changes with all that a trade's profit depends on. */
function getProfitSeriesTradeKey({ code, created, closedAt, expiration, strategy }: SavedTrade) {
  const items = readStrategyItems(strategy).map((item: TradeItem) => [
    item.instr,
    item.symbol,
    item.basis,
    item.quantity,
    item.multiplier,
    item.close,
    item.enabled,
  ]);
  return [code, created, closedAt, expiration, items];
}

export const tradeKeys = {
  all: () => ['trade'] as const,
  byCode: (tradeCode: string) => ['trade', 'by-code', tradeCode] as const,
  savedList: (userId: number) => ['trade', 'saved-list', userId] as const,
  savedSnapshot: (userId: number) => ['trade', 'snapshot', userId] as const,
  allSavedProfitSeries: (userId: number) => ['trade', 'saved-profit-series', userId] as const,
  savedProfitSeries: (userId: number, activeRange: TimeRange, positions: readonly SavedTrade[]) =>
    ['trade', 'saved-profit-series', userId, activeRange, positions.map(getProfitSeriesTradeKey)] as const,
  profitSeries: (trade: SavedTrade) => ['trade', 'profit-series', getProfitSeriesTradeKey(trade)] as const,
  portfolioProfitSeries: ({ trades, sessionRange }: PortfolioProfitRequest) =>
    ['trade', 'portfolio-profit-series', sessionRange, trades.map(getProfitSeriesTradeKey)] as const,
  priceContext: ({ code, closedAt, expiration }: TradeRecord) =>
    ['trade', 'price-context', code, closedAt, expiration] as const,
};
