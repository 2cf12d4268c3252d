import type { Instrument } from '@/ctp-trading/records/catalog';
import type { Order } from '@/ctp-trading/records/order';
import { routeIdentity } from '@/ctp-trading/records/order-route';
import { DEFAULT_HEDGE_FLAG } from '@/ctp-trading/records/position';
import { type Trade, tradeKey } from '@/ctp-trading/records/trade';
import type { OrderErrorDetail } from '@/ctp-trading/requests/change-order';
import { getExchangeFromInstrument } from '@/ctp-trading/state/instrument-lookups';
import { normalizeDirection } from '@/ctp-trading/vocabulary/directions';
import { normalizeOffset, type Offset } from '@/ctp-trading/vocabulary/offsets';
import { normalizeOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import type { GatewayData } from '@/gateway-protocol/message';
import { cleanString, removeNul } from '@/gateway-protocol/parse';
import {
  isAmount,
  present,
  readAmount,
  readNumber,
  readNumberIfGiven,
  readOptionalBoolean,
  readPlainNumber,
  readText,
  readTextIfGiven,
} from '@/gateway-protocol/read-values';
import { formatTime } from '@/shared-core/clock';
import { isRecord } from '@/shared-core/records';

/** Null for a frame without an instrument. Fails on an unknown direction or offset, and on a row without a status. */
export function mapOrder(data: GatewayData): Order | null {
  if (!cleanString(data.instrument_id)) return null;
  if (readTextIfGiven(data.order_status) === undefined) throw new Error('Order without a status');
  const orderSysIdRaw = readRawSysId(data.order_sys_id);
  const orderSysId = orderSysIdRaw.trim();
  const clientOrderId = readText(data.client_order_id);
  const orderRef = readText(data.order_ref);
  const frontId = readNumber(data.front_id);
  const sessionId = readNumber(data.session_id);
  return {
    orderId: orderSysId || routeIdentity(frontId, sessionId, orderRef || clientOrderId),
    orderSysId,
    orderSysIdRaw,
    clientOrderId,
    orderRef,
    frontId,
    sessionId,
    instrumentId: readText(data.instrument_id),
    exchangeId: readText(data.exchange_id),
    direction: normalizeDirection(data.direction),
    offset: readReportedOffset(data.offset),
    priceType: 'LIMIT',
    price: readNumber(data.price ?? data.limit_price),
    volume: readAmount(data.volume_total_original),
    // What has traded never gets less: an absurd number would stay for good.
    volumeTraded: readAmount(data.volume_traded),
    hedgeFlag: readText(data.hedge_flag) || DEFAULT_HEDGE_FLAG,
    status: normalizeOrderStatus(data.order_status),
    statusMsg: readText(data.status_msg),
    orderTime: readText(data.insert_time) || timeOfDayNow(),
    orderDate: readText(data.insert_date),
    updateTime: readText(data.update_time),
    ...present({
      orderSubmitStatus: readTextIfGiven(data.order_submit_status),
      orderLifecycle: readTextIfGiven(data.order_lifecycle),
      tradingDay: readTextIfGiven(data.trading_day),
      queryGeneration: readNumberIfGiven(data.query_generation),
      orderTerminal: readOptionalBoolean(data.order_terminal),
    }),
  };
}

/**
 * Null for a frame without an instrument. Fails on an unknown direction or offset, and on a fill without its numbers or
 * with an absurd size: it would stand beside the real one.
 */
export function mapTrade(data: GatewayData, instruments: readonly Instrument[]): Trade | null {
  if (!cleanString(data.instrument_id)) return null;
  const instrumentId = readText(data.instrument_id);
  const identity = {
    instrumentId,
    exchangeId: readText(data.exchange_id) || getExchangeFromInstrument(instrumentId, instruments),
    orderSysId: readText(data.order_sys_id).trim(),
    tradeId: readText(data.trade_id).trim(),
  };
  const isSized = [data.price, data.volume].every((size) => size === undefined || isAmount(size));
  if (!identity.orderSysId || !identity.tradeId || !isSized) throw new Error('Trade without its numbers');
  return {
    tradeKey: tradeKey(identity),
    direction: normalizeDirection(data.direction),
    offset: readReportedOffset(data.offset),
    rawOffset: readText(data.raw_offset),
    inferredOffset: readText(data.inferred_offset),
    closeTodayVolume: readNumber(data.close_today_volume),
    closeYesterdayVolume: readNumber(data.close_yesterday_volume),
    price: readNumber(data.price),
    volume: readNumber(data.volume),
    tradeTime: readText(data.trade_time) || timeOfDayNow(),
    tradeDate: readText(data.trade_date),
    commission: readNumber(data.commission),
    closeProfit: readNumber(data.close_profit),
    closeProfitByTrade: readNumber(data.close_profit_by_trade),
    eventSource: readText(data.event_source),
    hedgeFlag: readText(data.hedge_flag),
    // Spread at the beginning, it would make a record that is slow to build and to read.
    ...identity,
    ...present({
      closeSplitAvailable: readOptionalBoolean(data.close_split_available),
      commissionAvailable: readOptionalBoolean(data.commission_available),
      closeProfitAvailable: readOptionalBoolean(data.close_profit_available),
      closeProfitByTradeAvailable: readOptionalBoolean(data.close_profit_by_trade_available),
    }),
  };
}

/** CTP's marks for positions that the exchange or the broker has closed by force. */
const FORCED_CLOSES: readonly unknown[] = ['2', '5', '6'];

/** Nobody can place such an order, but whoever held the position has to see it. */
function readReportedOffset(value: unknown): Offset {
  return FORCED_CLOSES.includes(value) ? 'CLOSE' : normalizeOffset(value);
}

/** The order that a refusal names; absent when it names none. */
export function mapOrderErrorDetail(data: unknown): OrderErrorDetail | undefined {
  if (!isRecord(data) || Object.keys(data).length === 0) return undefined;
  const investorId = readText(data.investor_id);
  const userId = readText(data.user_id);
  return {
    accountId: readText(data.account_id) || investorId || userId,
    brokerId: readText(data.broker_id),
    investorId,
    userId,
    clientOrderId: readText(data.client_order_id),
    orderRef: readText(data.order_ref),
    orderSysId: readText(data.order_sys_id),
    instrumentId: readText(data.instrument_id),
    exchangeId: readText(data.exchange_id),
    direction: readText(data.direction),
    offset: readText(data.offset),
    hedgeFlag: readText(data.hedge_flag),
    price: readPlainNumber(data.price ?? data.limit_price),
    volume: readPlainNumber(data.volume ?? data.volume_total_original),
    priceType: readText(data.price_type),
    timeInForce: readText(data.time_in_force),
    volumeCondition: readText(data.volume_condition),
  };
}

/** System ids keep their leading blanks: the exchange wants them back with a cancel. */
export function readRawSysId(value: unknown): string {
  return typeof value === 'string' ? removeNul(value) : '';
}

/** On the exchange's clock, like the reported ones: they are sorted together. */
const timeOfDayNow = () => formatTime(Date.now(), 'HH:mm:ss');
