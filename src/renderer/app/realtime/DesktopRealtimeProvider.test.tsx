// @vitest-environment happy-dom
import { render } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import type { RealtimeAccount } from '@/shared-realtime/realtime-session';
import { useAuthStore } from '../../ground/session/auth-store';
import { DesktopRealtimeProvider } from './DesktopRealtimeProvider';

/**
 * Mock factories are hoisted above the imports, so the holder that this one writes to has to be
 * hoisted too.
 */
const given = vi.hoisted(() => ({}) as { account: RealtimeAccount });
vi.mock('@/shared-realtime/RealtimeProvider', () => ({
  RealtimeProvider: ({ account }: { account: RealtimeAccount }) => {
    given.account = account;
    return null;
  },
}));

const remembered = { id: 1, nickname: '老王', access: { streamProfiles: { dataview: 'free' } } };

// The number is how often the listener must be called: 0 for a new nickname, which is no part of
// the compared grant, and 1 when the id or the stream profiles differ.
it.each([
  ['a new name', { ...remembered, nickname: '老李' }, 0],
  ['a tier that the service has changed since', { ...remembered, access: { streamProfiles: {} } }, 1],
  ['another user', { ...remembered, id: 2 }, 1],
  ['a sign-out', null, 1],
])('asks for live data anew where it must, after %s', (_case, user, times) => {
  // Set before the subscription, so that only the change under test is counted.
  useAuthStore.getState().setUser(remembered);
  render(<DesktopRealtimeProvider clientIdPrefix="test">{null}</DesktopRealtimeProvider>);
  const askAnew = vi.fn();
  const forget = given.account.onUserChanged(askAnew);
  useAuthStore.getState().setUser(user);
  forget();
  expect(askAnew).toHaveBeenCalledTimes(times);
});
