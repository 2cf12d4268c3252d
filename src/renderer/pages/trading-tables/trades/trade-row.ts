/*
 * Maps trades to table rows and sums them up. A reader sorts the trades, finds the order price for
 * each in the index and reuses the earlier row if both inputs are the same objects as before.
 * Values that a trade marks as not available become null, which the totals skip instead of
 * counting as 0.
 */
import type { Trade } from '@/ctp-trading/records/trade';
import {
  findTradeOrderPrice,
  type TradeOrderPrice,
  type TradeOrderPriceIndex,
} from '../../../shared/trading/provider/trade-order-price-index';
import { sortedTrades } from '../shared/newest-first';
import { readRecordedPrice } from '../shared/price-decimals';

/**
 * The fields taken over from the trade unchanged; the others in TradeRow are worked out in
 * mapTradeToRow.
 */
type Copied =
  | 'tradeKey'
  | 'tradeId'
  | 'orderSysId'
  | 'instrumentId'
  | 'exchangeId'
  | 'direction'
  | 'hedgeFlag'
  | 'price'
  | 'volume'
  | 'tradeTime';

/** A trade as the table shows it; what is not known is null. */
export interface TradeRow extends Pick<Trade, Copied> {
  readonly rawOffset: string;
  readonly closeTodayVolume: number | null;
  readonly closeYesterdayVolume: number | null;
  /** Of the order behind the trade. */
  readonly orderPrice: number | null;
  /**
   * Empty, not null, when no order was found.
   */
  readonly orderTime: string;
  readonly commission: number | null;
  readonly closeProfitByTrade: number | null;
  readonly closeProfit: number | null;
}

/**
 * The order's own instrument goes with its price, because an order for a combination has another
 * instrument than the trade of one leg. The trade's instrument stands in when there is no order.
 */
export function mapTradeToRow(trade: Trade, order: TradeOrderPrice | undefined): TradeRow {
  const { tradeKey, tradeId, orderSysId, instrumentId, exchangeId, direction } = trade;
  const { hedgeFlag, price, volume, tradeTime, rawOffset, offset } = trade;
  return {
    tradeKey,
    tradeId,
    orderSysId,
    instrumentId,
    exchangeId,
    direction,
    hedgeFlag,
    price,
    volume,
    tradeTime,
    rawOffset: rawOffset || offset,
    closeTodayVolume: trade.closeSplitAvailable ? trade.closeTodayVolume : null,
    closeYesterdayVolume: trade.closeSplitAvailable ? trade.closeYesterdayVolume : null,
    orderPrice: readRecordedPrice(order?.price, order?.instrumentId ?? instrumentId),
    orderTime: order?.orderTime ?? '',
    commission: trade.commissionAvailable ? trade.commission : null,
    closeProfitByTrade: trade.closeProfitByTradeAvailable ? trade.closeProfitByTrade : null,
    closeProfit: trade.closeProfitAvailable ? trade.closeProfit : null,
  };
}

/** Makes rows that stay the same records while neither the trade nor its order changes: then nothing is drawn anew. */
export function createTradeRowReader(): (
  trades: readonly Trade[],
  index: TradeOrderPriceIndex,
) => TradeRow[] {
  // Keyed by the trade object itself, so a replaced trade gets a new row and the entry of a
  // dropped one can be garbage collected.
  const known = new WeakMap<Trade, { order: TradeOrderPrice | undefined; row: TradeRow }>();
  return (trades, index) =>
    sortedTrades(trades).map((trade) => {
      const order = findTradeOrderPrice(index, trade);
      const made = known.get(trade);
      // Compares by identity: this saves work only as long as the index hands out the same object
      // for an unchanged order.
      if (made && made.order === order) return made.row;
      const row = mapTradeToRow(trade, order);
      known.set(trade, { order, row });
      return row;
    });
}

/** The sum of what is known; null where nothing is. */
function sumOptional(rows: readonly TradeRow[], read: (row: TradeRow) => number | null): number | null {
  // Starts from null, so 2, null, 1 gives 2, 2, 3, while nulls alone or no rows at all leave null.
  // A known 0 gives 0.
  return rows.reduce<number | null>((sum, row) => {
    const value = read(row);
    return value === null ? sum : (sum ?? 0) + value;
  }, null);
}

export const totalTrades = (rows: readonly TradeRow[]) => ({
  volume: rows.reduce((sum, { volume }) => sum + volume, 0),
  commission: sumOptional(rows, ({ commission }) => commission),
  closeProfit: sumOptional(rows, ({ closeProfit }) => closeProfit),
  closeProfitByTrade: sumOptional(rows, ({ closeProfitByTrade }) => closeProfitByTrade),
});
