// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { authActions } from '../../ground/session/account-session';
import { endSessions } from './end-sessions';

it('signs out once, however often that is asked for while the service is slow', async () => {
  let answer = () => {};
  const slow = new Promise<void>((resolve) => (answer = resolve));
  const signOut = vi.spyOn(authActions, 'logoutAuthSession').mockReturnValue(slow);
  const endTrading = vi.fn(async () => {});
  const pressed = endSessions(endTrading);
  await vi.waitFor(() => expect(signOut).toHaveBeenCalledOnce());
  const pressedAgain = endSessions(endTrading);
  answer();
  await Promise.all([pressed, pressedAgain]);
  expect([endTrading, signOut].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});
