import type { FeedbackNotification } from '@/bridge';
import { firstLines } from '@/shared-core/format/first-lines';

/** The orders of one press are refused one after the other. */
const TOGETHER_MS = 1000;
const MOST_ORDERS = 8;

interface Refusals {
  readonly orders: readonly string[];
  readonly at: number;
  readonly noticeId: string;
}

/**
 * Orders that are refused together for the same reason share one notice: that of the first, which was told at once.
 * `show` puts a notice in the place of the one with that id, and yields its own.
 */
export function createJoinedRefusals(show: (notice: FeedbackNotification, noticeId?: string) => string) {
  const byReason = new Map<string, Refusals>();
  return (
    notice: FeedbackNotification,
    { order, reason }: NonNullable<FeedbackNotification['refusal']>,
  ): void => {
    const at = performance.now();
    const last = byReason.get(reason);
    const before = last && at - last.at <= TOGETHER_MS ? last : undefined;
    const orders = [...(before?.orders ?? []), order];
    const description = [reason, ...firstLines(orders, MOST_ORDERS)].join('\n');
    const noticeId = show(before ? { ...notice, description } : notice, before?.noticeId);
    byReason.set(reason, { orders, at, noticeId });
  };
}
