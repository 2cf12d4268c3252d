import type { Account } from '../account/account';
import type { OrderReports } from '../desk/order-records';
import type { Order } from '../exchange/order';
import { orderRow, tradeRow } from './order-rows';
import type { Push } from './reply';

/** What the exchange says to orders, as it comes. */
export function createOrderReports(
  push: Push,
  account: () => Account,
  onOrder: (order: Order) => void,
): OrderReports {
  return {
    order: (order) => {
      push('order.update', orderRow(order, account()));
      onOrder(order);
    },
    trade: (trade) => push('trade.update', { ...tradeRow(trade, account()), event_source: 'realtime' }),
    cancelRejected: (order, message) =>
      push('error', {
        context: 'ErrRtnOrderAction',
        message,
        error_id: 26,
        order_action_detail: orderRow(order, account()),
      }),
  };
}
