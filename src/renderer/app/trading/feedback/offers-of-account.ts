import type { FeedbackNotification } from '@/bridge';

/** By numbers that exchanges count anew every day: what it offers would reach another order tomorrow. */
export const cancelsOrders = ({ action }: Pick<FeedbackNotification, 'action'>): boolean =>
  action?.commands.some(({ type }) => type === 'cancel-order') ?? false;

/** The notices of one account that offer to do something with its orders: they mean nothing to the next one. */
export function createOffersOfAccount(dismiss: (noticeId: string) => void) {
  let accountId = '';
  /** Those of the account above, and those that have come since its session ended: a login has its own to tell. */
  let former: string[] = [];
  let latest: string[] = [];
  let ofDay: string[] = [];
  return {
    note(noticeId: string, notice: Pick<FeedbackNotification, 'action'>): void {
      latest.push(noticeId);
      if (cancelsOrders(notice)) ofDay.push(noticeId);
    },
    /** Another trading day has begun. */
    endDay(): void {
      for (const noticeId of ofDay) dismiss(noticeId);
      ofDay = [];
    },
    /** Nobody is logged in, or not quite yet. */
    end(): void {
      former = [...former, ...latest];
      latest = [];
    },
    begin(next: string): void {
      if (accountId === next) latest = [...former, ...latest];
      else for (const noticeId of former) dismiss(noticeId);
      former = [];
      accountId = next;
    },
  };
}
