import { useQuery } from '@tanstack/react-query';
import { tradeQueries } from '@/http/trades/trade-queries';
import type { TradeRecord } from '@/http/trades/trades-contract';
import { calculateMarkPrice, calculateTradeProfitMetrics } from '@/strategy-core/trades/trade-metrics';
import { getTradeItems } from '@/strategy-core/trades/trade-types';

export interface TradeProfit {
  tradeProfit: number;
  /** In percent of what the trade was opened for. */
  tradeProfitRate: string;
}

/** What a saved trade has made by now; nothing while a leg has neither a closing price nor one of the market. */
export function useTradeProfitUpdater(trade: TradeRecord): TradeProfit | undefined {
  const { data: prices } = useQuery({ ...tradeQueries.priceContext(trade), enabled: trade.code !== '' });
  if (!prices) return undefined;
  const { currentPrices, expiredPrices } = prices;
  const items = getTradeItems(trade);
  const isKnown = items.every(
    (item) => calculateMarkPrice(item, trade, currentPrices, expiredPrices) !== null,
  );
  if (!isKnown || items.length === 0) return undefined;
  return calculateTradeProfitMetrics(trade, currentPrices, expiredPrices);
}
