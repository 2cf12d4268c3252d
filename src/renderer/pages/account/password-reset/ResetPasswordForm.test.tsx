// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { authApi } from '../../../ground/session/auth-api';
import { ResetPasswordForm } from './ResetPasswordForm';

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });
const press = (name: string) => act(async () => fireEvent.click(screen.getByRole('button', { name })));

it.each([
  ['open', 1],
  ['closed', 0],
])('begins the sign-in anew after a reset only where its dialog is still %s', async (state, times) => {
  vi.spyOn(authApi, 'generateCaptcha').mockResolvedValue({ image: 'data:,' });
  vi.spyOn(authApi, 'verifySmsCode').mockResolvedValue({ verifyToken: 'proof' });
  let answer = (_reply: unknown) => {};
  vi.spyOn(authApi, 'resetPassword').mockReturnValue(new Promise((resolve) => (answer = resolve)));
  const onSuccess = vi.fn();
  await act(async () =>
    render(<ResetPasswordForm initialPhone="13800138000" onSuccess={onSuccess} onCancel={vi.fn()} />),
  );
  type('图形验证码', 'K7QX');
  type('验证码', '123456');
  await press('下一步');
  type('新密码', 'new-password');
  type('确认密码', 'new-password');
  await press('确认提交');
  if (state === 'closed') cleanup();
  await act(async () => answer(null));
  expect(onSuccess).toHaveBeenCalledTimes(times);
});
