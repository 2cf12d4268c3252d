import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createLoginTransitionFlow } from './login-transition-flow';

beforeEach(() => void vi.useFakeTimers({ toFake: ['performance'] }));
afterEach(() => void vi.useRealTimers());

it('guards the fresh session from its start until ten seconds after its end', () => {
  const { useLoginTransitionFlow, isLoginTransitionAuthGuardActive } = createLoginTransitionFlow({
    defaultTargetPath: '/market',
  });
  const flow = useLoginTransitionFlow.getState();
  const guardAfter = (ms: number) => {
    vi.advanceTimersByTime(ms);
    return isLoginTransitionAuthGuardActive();
  };
  vi.advanceTimersByTime(1);
  expect(guardAfter(0)).toBe(false);

  const first = flow.begin();
  expect(guardAfter(20_000)).toBe(true);
  expect(flow.begin({ targetPath: '/market' })).toBe(first);
  flow.fail(new Error('no window'));
  expect(useLoginTransitionFlow.getState().current).toMatchObject({ phase: 'failed', error: 'no window' });
  expect(guardAfter(0)).toBe(false);

  expect(flow.begin().id).not.toBe(first.id);
  flow.complete();
  flow.reset();
  expect(guardAfter(9_999)).toBe(true);
  expect(guardAfter(1)).toBe(false);
});
