import type { Order } from '@/ctp-trading/records/order';
import { mayShareExchange } from '@/ctp-trading/records/order-route';

/** By the exchange's number, with or without the blanks around it. */
export function findOrderBySysId(
  orders: readonly Order[],
  orderSysId: string,
  exchangeId = '',
): Order | undefined {
  const sysId = orderSysId.trim();
  return orders.find((order) => order.orderSysId === sysId && mayShareExchange(order.exchangeId, exchangeId));
}
