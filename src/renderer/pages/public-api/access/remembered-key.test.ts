// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest';
import { useAuthStore } from '../../../ground/session/auth-store';
import { announceSessionCleared } from '../../../ground/session/session-cleared';
import { readRememberedKey, rememberKey } from './remembered-key';

const signIn = (id: number) => useAuthStore.getState().setUser({ id } as never);

beforeEach(() => sessionStorage.clear());

it('keeps a key for its own user, until his session ends', () => {
  signIn(1);
  rememberKey('qt_secret');
  expect(readRememberedKey()).toBe('qt_secret');
  signIn(12);
  expect(readRememberedKey()).toBe('');
  signIn(1);
  expect(readRememberedKey()).toBe('qt_secret');
  announceSessionCleared();
  expect(JSON.stringify(sessionStorage)).not.toContain('qt_secret');
});
