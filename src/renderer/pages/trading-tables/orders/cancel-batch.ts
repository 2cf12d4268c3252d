/*
 * Sends the cancels in parallel, waits for all the answers and folds them into one notice by their
 * tone.
 */
import type { Order } from '@/ctp-trading/records/order';
import { cancelAndDescribe } from '../../../shared/order-tickets/sending/cancel-order';
import type { OrderNotice } from '../../../shared/order-tickets/sending/order-notice';
import type { CtpTradingActions } from '../../../shared/trading/provider/trading-actions';

/** Cancels the orders at once and sums up how that went. */
export async function cancelBatch(
  cancelOrder: CtpTradingActions['cancelOrder'],
  orders: readonly Order[],
  catalogue: Parameters<typeof cancelAndDescribe>[2],
): Promise<OrderNotice> {
  const notices = await Promise.all(orders.map((order) => cancelAndDescribe(cancelOrder, order, catalogue)));
  const inDoubt = notices.filter(({ tone }) => tone === 'warning');
  const failed = notices.filter(({ tone }) => tone === 'error');
  // Whatever is neither a warning nor an error counts as sent. An empty list gives 0 of 0 and thus
  // the normal notice.
  const sent = notices.length - inDoubt.length - failed.length;
  if (sent === notices.length) {
    return { tone: 'normal', title: '撤单已提交', description: `${sent} 笔委托`, isNews: true };
  }
  const description = [
    sent > 0 && `已提交 ${sent} 笔`,
    inDoubt.length > 0 && `${inDoubt.length} 笔状态未知，请查看委托状态`,
    failed.length > 0 && `${failed.length} 笔未发送：${failed[0]?.description ?? ''}`,
  ];
  // Doubt outranks failure: of 5 orders with one warning and one error, 3 are sent, and the title
  // speaks of the unknown status. The description still names all three groups, with the reason of
  // the first failure only.
  return {
    ...(inDoubt.length > 0
      ? { tone: 'warning', title: '撤单状态未知' }
      : { tone: 'error', title: sent > 0 ? '部分撤单未发送' : '撤单未发送' }),
    description: description.filter(Boolean).join('；'),
  };
}
