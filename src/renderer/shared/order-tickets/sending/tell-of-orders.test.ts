// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import type { CtpFeedback } from '@/bridge';
import { noteRefusal } from '../../trading/feedback/refused-orders';
import { showOrderNotice } from './order-notice';
import { tellOfOrders } from './tell-of-orders';

/** The titles on the screen. */
const shown = vi.hoisted(() => new Map<string, string>());
vi.mock('@/components/toast/toast', () => {
  const show = (title: string, { id }: { id: string }) => shown.set(id, title);
  const dismiss = (id: string) => shown.delete(id);
  return { toast: Object.assign(show, { loading: show, success: show, error: show, dismiss }) };
});

it.each([
  ['an order', '委托已提交', ['rb2610'], []],
  ['a strategy', '策略委托已提交', ['m2609', 'm2701'], ['策略委托部分失败']],
])('no longer calls %s sent once it is refused', (_what, title, contracts, after) => {
  const orders = contracts.map((instrumentId) => ({ instrumentId, clientOrderId: `of ${instrumentId}` }));
  showOrderNotice({ tone: 'loading', title: '委托提交中' }, title);
  tellOfOrders(() => ({ tone: 'success', title, description: '1', isNews: true }), orders, title);
  expect([...shown.values()]).toEqual([`${title} 1`]);
  const refusedOrderId = orders[0]!.clientOrderId;
  noteRefusal({ type: 'notification', description: '', refusedOrderId } as CtpFeedback);
  expect([...shown.values()]).toEqual(after);
});
