import { useRefusedOrders } from '../../trading/feedback/refused-orders';
import { dropOrderNotice, type OrderNotice, showOrderNotice } from './order-notice';

/** An order that went out. */
export interface SentLeg {
  readonly clientOrderId: string;
  readonly instrumentId: string;
}

/** What the user is told of orders while so many of those that went out still stand. */
export type DescribeSent = (standing: number) => OrderNotice;

/** The exchange answers within moments; what happens to an order after that is no refusal. */
const FOLLOWED_MS = 30_000;

/**
 * Orders are sent without waiting for answers. None that was refused reads as sent: the notice says so from the first,
 * or changes when the refusal comes. A refusal has a notice of its own, too: only what belongs together needs another.
 */
export function tellOfOrders(
  describe: DescribeSent,
  orders: readonly SentLeg[],
  noticeId: string,
  isStrategy = describe(orders.length).tone !== 'success' ||
    new Set(orders.map((order) => order.instrumentId)).size > 1,
): void {
  let told = -1;
  const tell = () => {
    const { ids } = useRefusedOrders.getState();
    const refused = orders.filter(({ clientOrderId }) => ids.includes(clientOrderId));
    if (refused.length === told) return;
    const wasTold = told >= 0;
    told = refused.length;
    const standing = orders.length - refused.length;
    const notice = describe(standing);
    if (refused.length > 0 && isStrategy) {
      showOrderNotice(withRefusals(notice, standing, refused), noticeId);
    } else if (refused.length > 0 && standing === 0 && notice.tone === 'success') {
      dropOrderNotice(noticeId);
    } else {
      showOrderNotice(notice, noticeId, wasTold);
    }
  };
  tell();
  const stop = useRefusedOrders.subscribe(tell);
  setTimeout(stop, FOLLOWED_MS);
}

function withRefusals(notice: OrderNotice, standing: number, refused: readonly SentLeg[]): OrderNotice {
  const lines = refused.map(({ instrumentId }) => `${instrumentId}: 委托被拒绝`);
  const join = (first: string | undefined) => [first, ...lines].filter(Boolean).join('\n');
  // Others were held back, or may stand: that goes first.
  if (notice.tone !== 'success') return { ...notice, description: join(notice.description) };
  return {
    tone: 'error',
    title: standing > 0 ? '策略委托部分失败' : '下单失败',
    description: join(standing > 0 ? `已提交 ${standing} 个合约。` : undefined),
  };
}
