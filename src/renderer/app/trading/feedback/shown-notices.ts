import { toast } from '@/components/toast/toast';

/** All that one user was told of his orders; some stay until they are closed. */
const shown = new Set<string>();

export const noteShownNotice = (noticeId: string): void => void shown.add(noticeId);

/** They name accounts, orders and fills. */
export function dismissTradingNotices(): void {
  for (const noticeId of shown) toast.dismiss(noticeId);
  shown.clear();
}
