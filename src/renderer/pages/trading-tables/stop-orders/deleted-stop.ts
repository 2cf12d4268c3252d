import { type ConditionalOrder, isWaitingStop } from '@/ctp-trading/records/conditional-order';
import type { Order } from '@/ctp-trading/records/order';
import { findOrderOfStop } from '@/ctp-trading/records/stop-order-result';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import type { OrderNotice } from '../../../shared/order-tickets/sending/order-notice';

/**
 * Deleting a stop doesn't stop what it has sent: says so where its order goes on, and where the stop had been triggered
 * before the click arrived. Nothing where it is simply gone.
 */
export function describeDeletedStop(
  stop: ConditionalOrder,
  seemedToWait: boolean,
  orders: readonly Order[],
): OrderNotice | undefined {
  const order = findOrderOfStop(stop, orders);
  if (order && isWorkingOrderStatus(order.status)) {
    const left = order.volume - order.volumeTraded;
    return {
      tone: 'warning',
      title: '条件单已删除，其委托仍在排队',
      description: `委托 ${order.orderSysId || order.clientOrderId} 剩余 ${left} 手未成交，如不需要请撤单`,
    };
  }
  if (!seemedToWait || (!order && isWaitingStop(stop))) return undefined;
  const fate = order ? `委托成交 ${order.volumeTraded}/${order.volume} 手` : '请在“所有委托单”中核对其委托';
  return { tone: 'warning', title: '条件单已触发', description: `删除前已触发，${fate}` };
}
