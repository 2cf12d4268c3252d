// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { configureClientLogger } from '@/analytics/client-logger';
import { toast } from '@/components/toast/toast';
import { authActions } from '../../../ground/session/account-session';
import { useAuthStore } from '../../../ground/session/auth-store';
import { startLoginSuccessTransition } from './start-login-success-transition';
import { useLoginTransitionStart } from './use-login-transition-start';

vi.mock('./start-login-success-transition');
const navigation = vi.hoisted(() => ({ replace: () => {} }));
vi.mock('../../../ground/navigation/navigation', () => ({ useNavigation: () => navigation }));

it('opens the application once for each sign-in, also for the one after a failure', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  configureClientLogger({ addBreadcrumb: () => {}, getElectronApi: () => null });
  vi.spyOn(authActions, 'refreshAuthUser').mockResolvedValue();
  const told = vi.spyOn(toast, 'error');
  const open = vi.mocked(startLoginSuccessTransition).mockRejectedValueOnce(new Error('no window'));
  open.mockResolvedValue();
  const { result } = renderHook(() => useLoginTransitionStart(false));
  const signIn = () =>
    act(async () => {
      useAuthStore.getState().setUser({ id: 1 });
      result.current();
    });
  await signIn();
  expect([open.mock.calls.length, told.mock.calls.length]).toEqual([1, 1]);
  await signIn();
  expect([open.mock.calls.length, told.mock.calls.length]).toEqual([2, 1]);
});

it('lets a remembered session wait for whoever is signing in by hand', () => {
  const open = vi.mocked(startLoginSuccessTransition).mockReset().mockResolvedValue();
  useAuthStore.getState().setUser({ id: 1 });
  const { rerender } = renderHook(useLoginTransitionStart, { initialProps: true });
  expect(open).not.toHaveBeenCalled();
  rerender(false);
  expect(open).toHaveBeenCalledOnce();
});
