import type { Order } from '@/ctp-trading/records/order';
import type { Trade } from '@/ctp-trading/records/trade';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';

const DAY = 24 * 3600;
/** The night session, its hours after midnight included, comes before the day session. */
const TRADING_DAY_BEGINS = 18 * 3600;

/**
 * How far into the trading day a time of the exchange lies, in seconds. Dates don't tell: some exchanges date the
 * night by the next day. What has no time yet is only on its way, and so the latest.
 */
export function secondOfTradingDay(time: string): number {
  const [hours = Number.NaN, minutes = 0, seconds = 0] = time.split(':').map(Number);
  const second = hours * 3600 + minutes * 60 + seconds;
  return time === '' || Number.isNaN(second) ? DAY : (second + DAY - TRADING_DAY_BEGINS) % DAY;
}

/** What happened at the same second stays as it stands. */
function newestFirst<Item>(items: readonly Item[], timeOf: (item: Item) => string): Item[] {
  return items
    .map((item) => ({ item, second: secondOfTradingDay(timeOf(item)) }))
    .sort((a, b) => b.second - a.second)
    .map(({ item }) => item);
}

export const sortedOrders = <Row extends Pick<Order, 'orderTime'>>(orders: readonly Row[]): Row[] =>
  newestFirst(orders, ({ orderTime }) => orderTime);

export const pendingOrders = <Row extends Pick<Order, 'orderTime' | 'status'>>(
  orders: readonly Row[],
): Row[] => sortedOrders(orders.filter(({ status }) => isWorkingOrderStatus(status)));

export const sortedTrades = <Row extends Pick<Trade, 'tradeTime'>>(trades: readonly Row[]): Row[] =>
  newestFirst(trades, ({ tradeTime }) => tradeTime);
