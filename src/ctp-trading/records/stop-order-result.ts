import { isOrderRejectedStatusMessage, isWorkingOrderStatus } from '../vocabulary/order-status';
import type { UnfilledStop } from './awaited-orders';
import { type ConditionalOrder, hasStopFailed, isWaitingStop, needsRecheck } from './conditional-order';
import { hasOwnId, type Order } from './order';
import { mayShareExchange } from './order-route';
import type { Trade } from './trade';

/** A stop as the user sees it: with what became of its order. */
export type FollowedStop = ConditionalOrder & {
  /** Its order still waits for somebody to trade with: the position is not closed yet. */
  readonly working?: Pick<Order, 'volume' | 'volumeTraded'>;
};

/** The order that a stop has sent, if it is known. */
export const findOrderOfStop = (stop: ConditionalOrder, orders: readonly Order[]): Order | undefined =>
  orders.find((candidate) => isSentBy(candidate, stop));

/**
 * To the gateway a stop is carried out once its order has gone out. The exchange may refuse that order, or take it for
 * a moment only and find nobody to trade with: the position is then as unprotected as after a refusal by the gateway.
 */
export function withRealOrder(
  stop: ConditionalOrder,
  orders: readonly Order[],
  unfilled: readonly UnfilledStop[] = [],
): FollowedStop {
  if (isWaitingStop(stop) || needsRecheck(stop) || hasStopFailed(stop)) return stop;
  const rest = unfilled.find(({ conditionalId }) => conditionalId === stop.conditionalId);
  if (rest) {
    const text = describeUnfilled(rest);
    return rest.isClosed ? { ...stop, errorMsg: text } : { ...stop, recoveryRecheck: true, statusMsg: text };
  }
  const order = findOrderOfStop(stop, orders);
  if (!order) return stop;
  const { statusMsg, volume, volumeTraded } = order;
  if (isWorkingOrderStatus(order.status)) return { ...stop, working: { volume, volumeTraded } };
  if (order.status !== 'CANCELED') return stop;
  if (isOrderRejectedStatusMessage(statusMsg)) return { ...stop, errorMsg: statusMsg };
  // One that holds for the day is cancelled by its owner, or at the end of it.
  if (stop.timeInForce === 'GFD') return stop;
  return volumeTraded === 0
    ? { ...stop, errorMsg: '未成交，已自动撤销' }
    : { ...stop, statusMsg: `成交 ${volumeTraded}/${volume} 手，其余已自动撤销` };
}

/** The lots stand without the stop; how many of them is not known where nobody has seen the close. */
export const describeUnfilled = ({ left, isClosed, refusal }: UnfilledStop): string =>
  refusal ??
  (isClosed
    ? `委托已随交易日结束，${left} 手未成交`
    : `委托已随交易日结束，离线前尚有 ${left} 手未成交，请核对持仓`);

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

/**
 * Exchanges number their orders anew every day, and a stop's record stays longer: the number counts only for orders of
 * which nothing else is known.
 */
function isSentBy(
  order: Order,
  { instrumentId, exchangeId, clientOrderId, orderSysId, volume }: ConditionalOrder,
): boolean {
  if (order.instrumentId !== instrumentId || order.volume !== volume) return false;
  if (clientOrderId !== undefined && hasOwnId(order)) return order.clientOrderId === clientOrderId;
  return (
    orderSysId !== undefined &&
    order.orderSysId === orderSysId.trim() &&
    mayShareExchange(order.exchangeId, exchangeId)
  );
}
