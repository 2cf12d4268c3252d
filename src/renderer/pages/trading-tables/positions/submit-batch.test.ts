import { expect, it, vi } from 'vitest';
import type { CtpFeedback } from '@/bridge';
import { ctpError } from '@/ctp-trading/vocabulary/errors';
import { tellOfOrders } from '../../../shared/order-tickets/sending/tell-of-orders';
import { noteRefusal } from '../../../shared/trading/feedback/refused-orders';
import { type PositionBatchDraft, submitPositionBatch } from './submit-batch';

const told = vi.hoisted(() => vi.fn());
vi.mock('../../../shared/order-tickets/sending/order-notice', () => ({ showOrderNotice: told }));

it('counts no order as sent that was refused, also when another one was held back', async () => {
  const input = { instrumentId: 'rb2610' };
  const items = [
    { input, clientOrderId: null, error: ctpError('x', '持仓不足') },
    ...['first', 'second'].map((clientOrderId) => ({ input, clientOrderId, error: null })),
  ];
  const draft = { action: 'close', origin: 'all', rows: [] } as unknown as PositionBatchDraft;
  const port = { submitMany: async () => ({ items, submitted: 2 }), hasLiveQuotes: true } as never;
  const { describe, orders } = await submitPositionBatch(draft, 'opponent', port);
  tellOfOrders(describe!, orders!, 'id', false);
  for (const refusedOrderId of ['first', 'second']) {
    noteRefusal({ type: 'notification', description: '', refusedOrderId } as CtpFeedback);
  }
  expect(told.mock.calls.map(([{ title, description }]) => [title, description])).toEqual([
    ['部分委托未提交', '已提交 2 笔，其余：rb2610: 持仓不足'],
    ['部分委托未提交', '已提交 1 笔，其余：rb2610: 持仓不足'],
    ['下单失败', 'rb2610: 持仓不足'],
  ]);
});

it('starts a reversal before the question about another one is answered, and sums up all answers', async () => {
  const answers: ((taskId: string | null) => void)[] = [];
  const startReversePosition = vi.fn(
    (_input: object) => new Promise<string | null>((resolve) => answers.push(resolve)),
  );
  const reversePlans = ['m2609', 'rb2610'].map((instrumentId) => ({ instrumentId }));
  const draft = {
    action: 'reverse',
    origin: 'batch',
    rows: [],
    reversePlans,
  } as unknown as PositionBatchDraft;
  const port = { startReversePosition, hasLiveQuotes: true } as never;
  const end = submitPositionBatch(draft, 'opponent', port);
  await Promise.resolve();
  expect(startReversePosition.mock.calls).toMatchObject([
    [{ instrumentId: 'm2609' }],
    [{ instrumentId: 'rb2610' }],
  ]);
  for (const [index, answer] of answers.entries()) answer(index === 0 ? null : 'task');
  const { isDone, describe } = await end;
  expect(isDone).toBe(true);
  // What reads as good news is dropped when another failure comes.
  const description = '已启动 1 笔，其余失败：\nm2609: 反手任务已停止';
  expect(describe?.(0)).toEqual({ tone: 'warning', title: '部分反手任务未启动', description });
});
