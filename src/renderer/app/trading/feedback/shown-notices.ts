import { toast } from '@/components/toast/toast';
import { orderNews } from '../../../shared/trading/feedback/order-news-notice';

/** All that one user was told of his orders; some stay until they are closed. */
const shown = new Set<string>();

export const noteShownNotice = (noticeId: string): void => void shown.add(noticeId);

/** They name accounts, orders and fills. */
export function dismissTradingNotices(): void {
  for (const noticeId of shown) toast.dismiss(noticeId);
  shown.clear();
  orderNews.end();
}
