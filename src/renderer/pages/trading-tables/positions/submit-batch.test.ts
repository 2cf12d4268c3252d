import { expect, it, vi } from 'vitest';
import { type PositionBatchDraft, submitPositionBatch } from './submit-batch';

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
  await expect(end).resolves.toMatchObject({
    isDone: true,
    notice: { description: '已启动 1 笔，其余失败：反手任务已停止' },
  });
});
