// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import type { CtpFeedback } from '@/bridge';
import { noteRefusal } from '../../trading/feedback/refused-orders';
import { dropOrderNotice, showOrderNotice } from './order-notice';
import { tellOfOrders } from './tell-of-orders';

/** The titles on the screen. */
const shown = vi.hoisted(() => new Map<string, string>());
vi.mock('@/components/toast/toast', () => {
  const show = (title: string, { id }: { id: string }) => shown.set(id, title);
  const dismiss = (id: string) => shown.delete(id);
  return { toast: Object.assign(show, { loading: show, success: show, error: show, dismiss }) };
});

const refuse = (refusedOrderId: string) =>
  noteRefusal({ type: 'notification', description: '', refusedOrderId } as CtpFeedback);

it.each([
  ['an order', '委托已提交', ['rb2610'], []],
  ['a strategy', '策略委托已提交', ['m2609', 'm2701'], ['策略委托部分失败']],
])('no longer calls %s sent once it is refused', (_what, title, contracts, after) => {
  const orders = contracts.map((instrumentId) => ({ instrumentId, clientOrderId: `of ${instrumentId}` }));
  showOrderNotice({ tone: 'loading', title: '委托提交中' }, title);
  tellOfOrders(() => ({ tone: 'success', title, description: '1', isNews: true }), orders, title);
  expect([...shown.values()]).toEqual([`${title} 1`]);
  refuse(orders[0]!.clientOrderId);
  expect([...shown.values()]).toEqual(after);
});

it('says how many of several orders stand, but not once other news have taken their place', () => {
  shown.clear();
  const orders = ['a', 'b', 'c'].map((clientOrderId) => ({ instrumentId: 'rb2610', clientOrderId }));
  const describe = (standing: number) =>
    ({ tone: 'success', title: `${standing} 笔`, isNews: true }) as const;
  tellOfOrders(describe, orders, 'several', false);
  refuse('a');
  expect([...shown.values()]).toEqual(['2 笔 ']);
  showOrderNotice({ tone: 'success', title: '委托已提交', isNews: true });
  refuse('b');
  expect([...shown.values()]).toEqual(['委托已提交 ']);
});

it('goes on saying that a stop order waits when the order after it is refused', () => {
  shown.clear();
  showOrderNotice({ tone: 'success', title: '条件单已预埋', isNews: 'done' });
  showOrderNotice({ tone: 'success', title: '委托已提交', isNews: true }, 'refused');
  dropOrderNotice('refused');
  expect([...shown.values()]).toEqual(['条件单已预埋 ']);
});
