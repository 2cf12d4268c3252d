import { useRefusedOrders } from '../../trading/feedback/refused-orders';
import { dropOrderNotice, type OrderNotice, showOrderNotice } from './order-notice';

/** An order that went out. */
export interface SentLeg {
  readonly clientOrderId: string;
  readonly instrumentId: string;
}

/** The exchange answers within moments; what happens to an order after that is no refusal. */
const FOLLOWED_MS = 30_000;

/**
 * Orders are sent without waiting for answers. None that was refused reads as sent: the notice says so from the first,
 * or changes when the refusal comes. A refusal has a notice of its own, too: only what belongs together needs another.
 */
export function tellOfOrders(
  notice: OrderNotice,
  orders: readonly SentLeg[],
  noticeId: string,
  isStrategy = notice.tone !== 'success' || new Set(orders.map((order) => order.instrumentId)).size > 1,
): void {
  let told = -1;
  const tell = () => {
    const { ids } = useRefusedOrders.getState();
    const refused = orders.filter(({ clientOrderId }) => ids.includes(clientOrderId));
    if (refused.length === told) return;
    told = refused.length;
    if (refused.length > 0 && isStrategy) {
      showOrderNotice(withRefusals(notice, orders.length, refused), noticeId);
    } else if (refused.length > 0 && refused.length === orders.length) {
      dropOrderNotice(noticeId);
    } else {
      showOrderNotice(notice, noticeId);
    }
  };
  tell();
  const stop = useRefusedOrders.subscribe(tell);
  setTimeout(stop, FOLLOWED_MS);
}

function withRefusals(notice: OrderNotice, count: number, refused: readonly SentLeg[]): OrderNotice {
  const standing = count - refused.length;
  const earlier = notice.tone === 'success' ? [] : [notice.description ?? ''];
  const lines = refused.map(({ instrumentId }) => `${instrumentId}: 委托被拒绝`);
  return {
    tone: 'error',
    title: standing > 0 ? '策略委托部分失败' : '下单失败',
    description: [...(standing > 0 ? [`已提交 ${standing} 个合约。`] : []), ...lines, ...earlier]
      .filter(Boolean)
      .join('\n'),
  };
}
