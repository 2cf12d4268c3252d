import {
  INFO_RATE_INDICATORS,
  type InfoRateIndicator,
  isThresholdReached,
  predictedCancelValue,
} from '@/ctp-trading/records/info-rate';
import type { Order } from '@/ctp-trading/records/order';
import type { CancelOrderInput } from '@/ctp-trading/requests/change-order';
import type { OrderSubmissionMode, OrderSubmissionResult } from '@/ctp-trading/requests/place-order';
import type { ThresholdCheckItem } from '@/ctp-trading/requests/thresholds';
import { getExchangeFromInstrument } from '@/ctp-trading/state/instrument-lookups';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import { findProductId } from '@/shared-core/instruments/catalogue-index';
import type { ClientContext, ConfirmOrderRisk } from './client-context';
import { findOrderBySysId } from './find-order';
import { createSentOrderResult, isRefusal, type OrderAcks, reasonOf } from './order-acks';

/** The data of `order.cancel`. */
export type CancelPayload = {
  readonly client_order_id: string;
  readonly instrument_id: string;
  readonly exchange_id: string;
  readonly order_ref: string;
  readonly order_sys_id: string;
};

const CANCEL_INDICATORS: readonly InfoRateIndicator[] = [
  'cancel_count',
  'info_count',
  'otr',
  'cancel_order_ratio',
];

export class OrderCancel {
  readonly #context: ClientContext;
  readonly #acks: OrderAcks;
  readonly #getSubmissionMode: () => OrderSubmissionMode;

  constructor(context: ClientContext, acks: OrderAcks, getSubmissionMode: () => OrderSubmissionMode) {
    this.#context = context;
    this.#acks = acks;
    this.#getSubmissionMode = getSubmissionMode;
    context.listen('allOrdersCancelled', () => context.orderFlow.invalidate('已全部撤单，新委托未发出'));
  }

  /** Yields null when the user declined. */
  async cancelOrder(
    input: CancelOrderInput,
    confirmOrderRisk: ConfirmOrderRisk,
  ): Promise<OrderSubmissionResult | null> {
    const { store, logger } = this.#context;
    const { orders, tradingDay } = store.getState();
    const payload = buildCancelRequest(input, orders);
    logger.debug('TradingClient 发送撤单请求:', payload);

    const items = findTriggeredThresholds(payload, store.getState());
    if (items.length > 0) {
      const goesOn = await confirmOrderRisk({
        reason: 'threshold_triggered',
        message: '撤单将触发委托次数阈值告警',
        items,
        orderPayload: { ...payload, direction: '撤单', volume: 1 },
        cancelled: findCancelledOrder(input, orders),
      });
      if (!goesOn) return null;
      // Numbers begin anew every day: this one may be another order's by now.
      if (store.getState().tradingDay !== tradingDay)
        throw new Error('撤单未发出: 原委托属于上一交易日，已失效');
    }
    return this.sendCancel(input);
  }

  /** At once: all questions are over. */
  async sendCancel(input: CancelOrderInput): Promise<OrderSubmissionResult> {
    const reqId = this.#send(buildCancelRequest(input, this.#context.store.getState().orders));
    const clientOrderId = input.clientOrderId ?? '';
    if (this.#getSubmissionMode() === 'fire-and-forget')
      return createSentOrderResult('cancel', clientOrderId);
    const result = await this.#acks.waitForOrderAck(reqId, 'cancel', clientOrderId);
    // Whoever cancels goes by `success` alone, and takes a refusal without words for the user's own no.
    return isRefusal(result) ? { ...result, success: false, errorMessage: reasonOf(result) } : result;
  }

  /** Orders without a number of the exchange follow as soon as they have one. */
  cancelAll(): void {
    const { store, emitter } = this.#context;
    emitter.emit('allOrdersCancelled');
    for (const order of store.getState().orders) {
      if (isWorkingOrderStatus(order.status) && order.orderSysId) this.cancelReported(order);
    }
  }

  cancelReported(order: Order): void {
    this.#send(payloadOf(order, order.orderSysIdRaw || order.orderSysId));
  }

  #send(payload: CancelPayload): string {
    const reqId = this.#context.gateway.send('order.cancel', payload);
    this.#acks.noteSent(reqId, 'cancel', payload);
    return reqId;
  }
}

/** Sends the exchange's id back as the exchange wrote it, with its leading blanks. */
export function buildCancelRequest(input: CancelOrderInput, orders: readonly Order[]): CancelPayload {
  const stored = findCancelledOrder(input, orders);
  const sysId = stored?.orderSysIdRaw || input.orderSysId || stored?.orderSysId || '';
  // Of one that nobody has reported the gateway may know by the id that we gave it.
  if (!sysId.trim() && !stored?.isUnconfirmed) throw new Error('撤单失败: 缺少交易所订单号 order_sys_id');
  const { clientOrderId, instrumentId, exchangeId, orderRef } = input;
  return payloadOf(
    {
      clientOrderId: clientOrderId || stored?.clientOrderId || '',
      instrumentId: instrumentId || stored?.instrumentId || '',
      exchangeId: exchangeId || stored?.exchangeId || '',
      orderRef: orderRef || stored?.orderRef || '',
    },
    sysId,
  );
}

function findCancelledOrder(input: CancelOrderInput, orders: readonly Order[]): Order | undefined {
  const { orderSysId, orderId, instrumentId, exchangeId } = input;
  if (!orderSysId.trim()) return orders.find((order) => order.orderId === orderId);
  const ofContract = orders.filter((order) => !instrumentId || order.instrumentId === instrumentId);
  const stored = findOrderBySysId(ofContract, orderSysId, exchangeId);
  // Exchanges count anew every day: what is meant is an order of the day before.
  if (!stored && findOrderBySysId(orders, orderSysId, exchangeId)) {
    throw new Error('撤单失败: 原委托属于上一交易日，已失效');
  }
  return stored;
}

function payloadOf(
  order: Pick<Order, 'clientOrderId' | 'instrumentId' | 'exchangeId' | 'orderRef'>,
  sysId: string,
): CancelPayload {
  return {
    client_order_id: order.clientOrderId,
    instrument_id: order.instrumentId,
    exchange_id: order.exchangeId,
    order_ref: order.orderRef,
    order_sys_id: sysId,
  };
}

/** The thresholds that one more cancel of the instrument would reach, and the new order that may follow it. */
export function findTriggeredThresholds(
  { instrument_id: instrumentId, exchange_id }: Pick<CancelPayload, 'instrument_id' | 'exchange_id'>,
  state: TradingState,
  newOrders = 0,
): ThresholdCheckItem[] {
  const stats = state.infoRateStats[instrumentId];
  if (!stats) return [];
  const productId = findProductId(instrumentId, state.instruments);
  const exchangeId = getExchangeFromInstrument(instrumentId, state.instruments) || exchange_id;
  const rules = {
    ...state.productThresholdConfig[exchangeId]?.[productId],
    ...state.instrumentThresholdCache[instrumentId],
  };
  const indicators = newOrders > 0 ? [...CANCEL_INDICATORS, 'order_count' as const] : CANCEL_INDICATORS;
  return indicators.flatMap((indicator) => {
    const rule = rules[indicator];
    const current = stats[INFO_RATE_INDICATORS[indicator]];
    const predicted = predictedCancelValue(indicator, stats, newOrders);
    const isKnown = Number.isFinite(current) && Number.isFinite(predicted);
    if (!rule || !isKnown || !isThresholdReached(predicted, rule)) return [];
    return { indicator, ...rule, current_value: current, predicted_value: predicted, triggered: true };
  });
}
