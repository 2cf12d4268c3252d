// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type InvitationReply, useInvitationCheck } from './use-invitation-check';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

/** A service that answers when told to, in any order. */
function openField() {
  const answers: ((reply: InvitationReply) => void)[] = [];
  const validate = vi.fn(
    (_code: string) => new Promise<InvitationReply>((resolve) => void answers.push(resolve)),
  );
  const hook = renderHook(({ value }) => useInvitationCheck(value, validate), {
    initialProps: { value: '' },
  });
  return {
    validate,
    read: () => hook.result.current,
    type: (value: string) => hook.rerender({ value }),
    pause: () => act(() => vi.advanceTimersByTimeAsync(350)),
    leave: () => act(async () => hook.result.current.checkNow()),
    answer: (index: number, reply: InvitationReply) => act(async () => answers[index]?.(reply)),
  };
}

it('asks once the typing has paused, and no second time for the same code', async () => {
  const field = openField();
  for (const text of ['A', 'AB2', 'AB2CD']) field.type(text);
  await field.pause();
  expect(field.validate.mock.calls).toEqual([['AB2CD']]);
  await field.answer(0, { valid: true, invitation: { inviter_id: 7 } });
  expect(field.read()).toMatchObject({ status: 'valid', meta: { inviterId: 7 } });
  await field.leave();
  expect(field.validate).toHaveBeenCalledTimes(1);
});

it('drops the answer to a code that is no longer there', async () => {
  const field = openField();
  field.type('AAAAA');
  await field.pause();
  field.type('BBBBB');
  await field.answer(0, { valid: true });
  expect(field.read().status).toBe('validating');
  await field.leave();
  await field.answer(1, { valid: false });
  expect(field.read()).toMatchObject({ status: 'invalid', error: '邀请码无效，请确认后重试' });
  field.type(' ');
  expect(field.read().status).toBe('idle');
});

it('does not bother the service with a malformed code', async () => {
  const field = openField();
  field.type('AB');
  await field.leave();
  expect(field.read().status).toBe('format-error');
  expect(field.validate).not.toHaveBeenCalled();
});
