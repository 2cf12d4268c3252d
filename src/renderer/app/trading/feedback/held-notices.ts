import type { FeedbackNotification } from '@/bridge';
import { cancelsOrders } from './offers-of-account';

/** An outage brings many; the last ones tell enough. */
const MOST_NOTICES = 5;

/**
 * Trading goes on when its user has been signed out. What went wrong with his orders meanwhile waits for his return, and
 * is shown to nobody else.
 */
export function createHeldNotices(show: (notice: FeedbackNotification) => void) {
  let held: FeedbackNotification[] = [];
  let ownerId: number | undefined;

  return {
    /** Failures of orders come with a sound; others say nothing any more after a while. */
    hold(notice: FeedbackNotification): void {
      const others = held.filter(({ id }) => !id || id !== notice.id);
      const isKnown = others.length < held.length;
      const isFailure = notice.tone === 'error' || notice.tone === 'warning';
      held = isFailure && (isKnown || notice.sound) ? [...others, { ...notice, corrects: false }] : others;
    },
    /** Another trading day has begun. */
    endDay(): void {
      held = held.filter((notice) => !cancelsOrders(notice));
    },
    /** This user has his pages before him. */
    deliver(userId: number): void {
      const notices = userId === ownerId ? held.slice(-MOST_NOTICES) : [];
      held = [];
      ownerId = userId;
      for (const notice of notices) show(notice);
    },
  };
}
