import { isOrderRejectedStatusMessage } from '../vocabulary/order-status';
import { type ConditionalOrder, hasStopFailed, isWaitingStop, needsRecheck } from './conditional-order';
import type { Order } from './order';
import { mayShareExchange } from './order-route';
import type { Trade } from './trade';

/**
 * To the gateway a stop is carried out once its order has gone out. The exchange may refuse that order, or take it for
 * a moment only and find nobody to trade with: the position is then as unprotected as after a refusal by the gateway.
 */
export function withRealOrder(stop: ConditionalOrder, orders: readonly Order[]): ConditionalOrder {
  if (isWaitingStop(stop) || needsRecheck(stop) || hasStopFailed(stop)) return stop;
  const order = orders.find((candidate) => isSentBy(candidate, stop));
  if (order?.status !== 'CANCELED') return stop;
  const { statusMsg, volume, volumeTraded } = order;
  if (isOrderRejectedStatusMessage(statusMsg)) return { ...stop, errorMsg: statusMsg };
  // One that holds for the day is cancelled by its owner, or at the end of it.
  if (stop.timeInForce === 'GFD') return stop;
  return volumeTraded === 0
    ? { ...stop, errorMsg: '未成交，已自动撤销' }
    : { ...stop, statusMsg: `成交 ${volumeTraded}/${volume} 手，其余已自动撤销` };
}

/** Whether a fill comes of a stop, and not of an order that the user has placed himself. */
export function isFillOfStop(
  { instrumentId, exchangeId, orderSysId }: Pick<Trade, 'instrumentId' | 'exchangeId' | 'orderSysId'>,
  stops: readonly ConditionalOrder[],
  orders: readonly Order[],
): boolean {
  const order = orders.find(
    (candidate) =>
      candidate.orderSysId === orderSysId &&
      candidate.instrumentId === instrumentId &&
      mayShareExchange(candidate.exchangeId, exchangeId),
  );
  return order !== undefined && stops.some((stop) => !isWaitingStop(stop) && isSentBy(order, stop));
}

/** Exchanges number their orders anew every day, and a stop's record stays longer: the number alone is not enough. */
const isSentBy = (
  order: Order,
  { instrumentId, exchangeId, clientOrderId, orderSysId, volume }: ConditionalOrder,
) =>
  order.instrumentId === instrumentId &&
  order.volume === volume &&
  ((clientOrderId !== undefined && order.clientOrderId === clientOrderId) ||
    (orderSysId !== undefined &&
      order.orderSysId === orderSysId.trim() &&
      mayShareExchange(order.exchangeId, exchangeId)));
