// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { useAuthStore } from '../../../ground/session/auth-store';
import { announceSessionEnded } from '../../../ground/session/session-cleared';
import { readRememberedKey, rememberKey } from './remembered-key';

const signIn = (id: number) => useAuthStore.getState().setUser({ id } as never);

it('keeps a key for its own user until his session ends, and out of what the browser stores', () => {
  signIn(1);
  rememberKey('qt_secret');
  expect(readRememberedKey()).toBe('qt_secret');
  expect(JSON.stringify([sessionStorage, localStorage])).not.toContain('qt_secret');
  signIn(12);
  expect(readRememberedKey()).toBe('');
  signIn(1);
  expect(readRememberedKey()).toBe('qt_secret');
  announceSessionEnded();
  expect(readRememberedKey()).toBe('');
});
