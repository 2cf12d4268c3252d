import type { FeedbackNotification } from '@/bridge';

/** By numbers that exchanges count anew every day: what it offers would reach another order tomorrow. */
export const cancelsOrders = ({ action }: Pick<FeedbackNotification, 'action'>): boolean =>
  action?.commands.some(({ type }) => type === 'cancel-order') ?? false;

type Noted = Pick<FeedbackNotification, 'action' | 'stays'>;

/**
 * The lasting notices of one account. Those that offer to do something with its orders mean nothing to the next one;
 * the others must not read as if they were about its orders.
 */
export function createOffersOfAccount<Notice extends Noted>(
  dismiss: (noticeId: string) => void,
  name: (noticeId: string, notice: Notice, account: string) => void,
) {
  let accountId = '';
  /** Those of the account above, and those that have come since its session ended: a login has its own to tell. */
  let former: (readonly [string, Notice])[] = [];
  let latest: (readonly [string, Notice])[] = [];
  let ofDay: string[] = [];
  return {
    note(noticeId: string, notice: Notice): void {
      // It may have taken the place of another one, and that must not come back.
      const isOther = ([id]: readonly [string, Notice]) => id !== noticeId;
      former = former.filter(isOther);
      latest = latest.filter(isOther);
      ofDay = ofDay.filter((id) => id !== noticeId);
      if (notice.action || notice.stays === 'until-closed') latest.push([noticeId, notice]);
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
    /** Yields whether it is another account than before. */
    begin(next: string): boolean {
      const isOther = accountId !== next;
      if (!isOther) latest = [...former, ...latest];
      else {
        for (const [noticeId, notice] of former) {
          if (notice.action) dismiss(noticeId);
          else name(noticeId, notice, accountId);
        }
      }
      former = [];
      accountId = next;
      return isOther;
    },
  };
}
