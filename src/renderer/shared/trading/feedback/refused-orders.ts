import { create } from 'zustand';
import type { CtpFeedback } from '@/bridge';
import { appendRuntimeLog } from '../state/runtime-log';

const MOST_REMEMBERED = 200;

/** The orders that were refused, by their client order ids: some had been called sent before that was known. */
export const useRefusedOrders = create<{ readonly ids: readonly string[] }>()(() => ({ ids: [] }));

export function noteRefusal(feedback: CtpFeedback): void {
  const id = feedback.type === 'notification' && feedback.refusedOrderId;
  if (!id) return;
  useRefusedOrders.setState(({ ids }) => ({ ids: [...ids, id].slice(-MOST_REMEMBERED) }));
  appendRuntimeLog('委托被拒绝', feedback.description.replaceAll('\n', ' '), 'error');
}
