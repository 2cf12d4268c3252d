import { useRefusedOrders } from '../../trading/feedback/refused-orders';
import { type OrderNotice, showOrderNotice } from './order-notice';

/** An order of a strategy that went out. */
export interface SentLeg {
  readonly clientOrderId: string;
  readonly instrumentId: string;
}

/** The exchange answers within moments; what happens to an order after that is no refusal. */
const FOLLOWED_MS = 30_000;

/**
 * Orders are sent without waiting for answers. A strategy never reads as sent when one of its legs was refused: the
 * notice says so from the first, or changes when the refusal comes.
 */
export function tellOfStrategy(notice: OrderNotice, legs: readonly SentLeg[], noticeId: string): void {
  let told = -1;
  const tell = () => {
    const { ids } = useRefusedOrders.getState();
    const refused = legs.filter(({ clientOrderId }) => ids.includes(clientOrderId));
    if (refused.length === told) return;
    told = refused.length;
    showOrderNotice(refused.length === 0 ? notice : withRefusals(notice, legs.length, refused), noticeId);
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
