// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { authApi, type UserProfile } from '../../../ground/session/auth-api';
import { useAuthStore } from '../../../ground/session/auth-store';
import { useProfile } from './use-profile';

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

const STORED = { nickname: '老王', profiles: { basic: { birthday: '1990-01-01', bio: '' } } };

it('sends back what the service holds beside the edits, however late that comes', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  useAuthStore.getState().setUser({ id: 1, nickname: '老王' });
  const load = vi.spyOn(authApi, 'getUserProfile').mockRejectedValueOnce(new Error('请求超时'));
  const update = vi.spyOn(authApi, 'updateUserProfile').mockResolvedValue(null);
  const { result } = renderHook(() => useProfile(async () => {}));
  await act(async () => result.current.changeBasicProfile({ bio: '做多波动率' }));

  load.mockResolvedValueOnce({ user: STORED });
  await act(() => result.current.save());
  expect(update.mock.lastCall?.[0]).toMatchObject({
    nickname: '老王',
    profile_data: { birthday: '1990-01-01', bio: '做多波动率' },
  });
});

it('saves nothing in the name of who has signed in since', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  useAuthStore.getState().setUser({ id: 1, nickname: '老王' });
  const load = vi.spyOn(authApi, 'getUserProfile').mockRejectedValueOnce(new Error('请求超时'));
  const update = vi.spyOn(authApi, 'updateUserProfile').mockResolvedValue(null);
  const { result } = renderHook(() => useProfile(async () => {}));
  await act(async () => result.current.changeNickname('老李'));

  let answer = (_reply: { user: UserProfile }) => {};
  load.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  await act(async () => void result.current.save());
  useAuthStore.getState().setUser({ id: 2, nickname: '老张' });
  await act(async () => answer({ user: STORED }));
  expect(update).not.toHaveBeenCalled();
});

it('does not put the stored profile over what was typed meanwhile', async () => {
  let answer = (_reply: { user: UserProfile }) => {};
  const reply = new Promise<{ user: UserProfile }>((resolve) => {
    answer = resolve;
  });
  vi.spyOn(authApi, 'getUserProfile').mockReturnValue(reply);
  const { result } = renderHook(() => useProfile(async () => {}));
  act(() => result.current.changeNickname('老李'));
  await act(async () => answer({ user: STORED }));
  expect(result.current.profileData).toMatchObject({
    nickname: '老李',
    basicProfile: { birthday: '1990-01-01' },
  });
});
