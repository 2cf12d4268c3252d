import type { GatewayData } from '@/gateway-protocol/message';
import { formatTime } from '@/shared-core/clock';
import type { Account } from '../account/account';
import { money } from '../exchange/funds';
import type { Order, Trade } from '../exchange/order';
import { indicatorsOf, type OrderCounts } from '../exchange/order-counts';

/** Exchanges number their orders in fields of this width, filled up from the left. */
const SYS_ID_WIDTH = 12;

export const sysIdField = (sysId: string) => sysId.padStart(SYS_ID_WIDTH);

export const timeField = (time: number) => formatTime(time, 'HH:mm:ss');
export const dateField = (time: number) => formatTime(time, 'YYYYMMDD');

export function orderRow(order: Order, account: Account): GatewayData {
  const { status, traded } = order;
  return {
    order_sys_id: sysIdField(order.sysId),
    client_order_id: order.clientOrderId,
    order_ref: order.orderRef,
    front_id: order.frontId,
    session_id: order.sessionId,
    account_id: account.userId,
    instrument_id: order.contractId,
    exchange_id: order.exchange,
    direction: order.side,
    offset: order.offset,
    hedge_flag: order.hedgeFlag,
    price_type: order.priceType,
    time_in_force: order.timeInForce,
    price: order.price,
    volume_total_original: order.volume,
    volume_traded: traded,
    order_status: status === 'WORKING' ? (traded > 0 ? 'PART_FILLED' : 'SUBMITTED') : status,
    order_terminal: status !== 'WORKING',
    status_msg: order.statusMessage,
    trading_day: order.tradingDay,
    insert_date: dateField(order.insertedAt),
    insert_time: timeField(order.insertedAt),
    update_time: timeField(order.updatedAt),
    inforate: infoRateRow(account.orderCounts[order.contractId]),
  };
}

export function tradeRow(trade: Trade, account: Account): GatewayData {
  const isClosing = trade.offset !== 'OPEN';
  return {
    trade_id: trade.tradeId.padStart(SYS_ID_WIDTH),
    order_sys_id: sysIdField(trade.orderSysId),
    account_id: account.userId,
    instrument_id: trade.contractId,
    exchange_id: trade.exchange,
    direction: trade.side,
    offset: trade.offset,
    hedge_flag: trade.hedgeFlag,
    price: trade.price,
    volume: trade.volume,
    trade_date: dateField(trade.time),
    trade_time: timeField(trade.time),
    commission: money(trade.commission),
    commission_available: true,
    close_profit: money(trade.closeProfit),
    close_profit_available: isClosing,
    close_profit_by_trade: money(trade.closeProfitByTrade),
    close_profit_by_trade_available: isClosing,
    close_today_volume: trade.closeTodayVolume,
    close_yesterday_volume: trade.closeYesterdayVolume,
    close_split_available: isClosing,
    inforate: infoRateRow(account.orderCounts[trade.contractId]),
  };
}

function infoRateRow(counts: OrderCounts | undefined): GatewayData {
  const { order_count, cancel_count, info_count, otr, cancel_order_ratio } = indicatorsOf(counts);
  const trade_count = counts?.trades ?? 0;
  return { order_count, cancel_count, trade_count, info_count, otr, cancel_order_ratio };
}
