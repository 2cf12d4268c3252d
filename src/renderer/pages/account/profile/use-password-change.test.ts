// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import type { QuorvaneLoginCredentials } from '@/bridge';
import { ApiError } from '@/http/client/api-error';
import { authApi } from '../../../ground/session/auth-api';
import { useAuthStore } from '../../../ground/session/auth-store';
import { usePasswordChange } from './use-password-change';

const PHONE = '13800138000';
const kept = vi.hoisted(() => ({ record: {} as QuorvaneLoginCredentials }));

vi.mock('../../../ground/window/desktop-bridge', () => ({
  getElectronAPI: () => ({
    readQuorvaneLoginCredentials: async () => kept.record,
    saveQuorvaneLoginCredentials: async (record: QuorvaneLoginCredentials) => {
      kept.record = record;
    },
  }),
}));
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

const LOST = new ApiError('请求超时', { cause: new DOMException('', 'TimeoutError') });
const REFUSED = new ApiError('当前密码错误', { status: 400 });

it.each([
  ['a change', null, '', 'second-password'],
  ['a lost answer', LOST, '结果未知，密码可能已经修改，请重新登录确认', ''],
  ['a refusal', REFUSED, '当前密码错误', 'first-password'],
])('keeps no password that may not hold any more after %s', async (_case, failure, error, password) => {
  kept.record = { phone: PHONE, password: 'first-password', rememberPhone: true, rememberPassword: true };
  useAuthStore.getState().setUser({ id: 1, phone: PHONE });
  const update = vi.spyOn(authApi, 'updateUserPassword');
  if (failure) update.mockRejectedValue(failure);
  else update.mockResolvedValue(null);
  const { result } = renderHook(usePasswordChange);
  act(() =>
    result.current.change({
      currentPassword: 'first-password',
      newPassword: 'second-password',
      confirmPassword: 'second-password',
    }),
  );
  await act(() => result.current.submit() as Promise<void>);
  expect([result.current.error, kept.record.password]).toEqual([error, password]);
});
