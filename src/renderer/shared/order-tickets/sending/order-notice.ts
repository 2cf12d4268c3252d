import { STAYING_MS } from '@/components/toast/notice-clock';
import { toast } from '@/components/toast/toast';
import { orderNews } from '../../trading/feedback/order-news-notice';

/** What the user is told of an order, ready to be shown. */
export interface OrderNotice {
  readonly tone: 'normal' | 'success' | 'info' | 'warning' | 'error' | 'loading';
  readonly title: string;
  readonly description?: string;
  /** For longer than others: the trading link may be away, and the user look at nothing else. */
  readonly stays?: true;
  /**
   * A line among the other good news of orders. `true`: orders or cancels have gone out, and no more is known, so that
   * any later news takes its place.
   */
  readonly isNews?: true | 'done';
}

const SHOW = { ...toast, normal: toast };

/** Nothing comes of it: a question takes its place. */
export function dropOrderNotice(id: string): void {
  toast.dismiss(id);
  orderNews.correctSent(id);
}

/**
 * A notice with the id of an earlier one takes its place. `wasTold`: it was there before, and doesn't come back as news
 * when later ones have taken its place.
 */
export function showOrderNotice(
  { tone, title, description, stays, isNews }: OrderNotice,
  id: string = crypto.randomUUID(),
  wasTold = false,
): void {
  if (isNews) {
    const text = `${title} ${description ?? ''}`;
    toast.dismiss(id);
    if (wasTold) orderNews.correctSent(id, text);
    else orderNews.tell([text], isNews === 'done' ? undefined : id);
    return;
  }
  orderNews.correctSent(id);
  SHOW[tone](title, {
    description,
    descriptionClassName: 'whitespace-pre-line',
    ...(stays && { duration: STAYING_MS }),
    id,
  });
}
