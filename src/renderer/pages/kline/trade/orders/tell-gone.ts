import type { Order } from '@/ctp-trading/records/order';
import { toCancelOrderInput } from '../../../../shared/order-tickets/sending/cancel-order';
import { showOrderNotice } from '../../../../shared/order-tickets/sending/order-notice';
import { findAmendOriginalOrder } from '../../../../shared/order-tickets/ticket/replaced-order';

const GONE: ReadonlyMap<Order['status'] | undefined, string> = new Map([
  ['FILLED', '原委托已全部成交'],
  ['CANCELED', '原委托已撤'],
]);

/** What closes by itself must not look like something that was confirmed. */
export function tellGone(order: Order, deed: 'cancel' | 'reprice', orders: readonly Order[]): void {
  const current = findAmendOriginalOrder(toCancelOrderInput(order), orders);
  const reason = GONE.get(current?.status) ?? '原委托已移出图表';
  const title = deed === 'cancel' ? '未发送撤单' : '未发送改价';
  showOrderNotice({ tone: 'info', title, description: `${order.instrumentId}：${reason}` });
}
