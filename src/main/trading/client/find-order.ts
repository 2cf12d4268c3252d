import type { Order } from '@/ctp-trading/records/order';
import { mayShareExchange } from '@/ctp-trading/records/order-route';

type Numbered = Pick<Order, 'orderSysId' | 'exchangeId'>;

/** Numbers are unique within an exchange only, and some reports leave the exchange out. */
export const isSameNumber = (one: Numbered, other: Numbered): boolean =>
  one.orderSysId.trim() !== '' &&
  one.orderSysId.trim() === other.orderSysId.trim() &&
  mayShareExchange(one.exchangeId, other.exchangeId);

/** By the exchange's number, with or without the blanks around it. */
export function findOrderBySysId(
  orders: readonly Order[],
  orderSysId: string,
  exchangeId = '',
): Order | undefined {
  return orders.find((order) => isSameNumber(order, { orderSysId, exchangeId }));
}
