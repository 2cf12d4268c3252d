// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { ApiError } from '@/http/client/api-error';
import type { CaptchaState } from '../captcha/use-captcha';
import { useAuthForm } from './use-auth-form';

afterEach(cleanup);

function submit(failure: unknown, answer = 'K7QX') {
  const captcha = {
    captchaCode: answer,
    handleCaptchaError: vi.fn(),
    resetCaptcha: vi.fn(),
  } as unknown as CaptchaState;
  const onSubmit = vi.fn(async () => {
    throw failure;
  });
  const onError = vi.fn();
  const { result } = renderHook(() =>
    useAuthForm({ onSubmit, onError, externalCaptcha: captcha, validationErrorDisplay: 'inline' }),
  );
  return { captcha, onSubmit, onError, result, run: () => act(() => result.current.handleSubmit(undefined)) };
}

describe('where the failure of a form is shown', () => {
  it.each([
    [
      'the service’s own message',
      new ApiError('手机号或密码错误', { code: 1001 }),
      '手机号或密码错误',
      [],
      '1001',
    ],
    [
      'a wrong captcha',
      new ApiError('错误', { result: { errorType: 'captcha_invalid' } }),
      null,
      ['错误'],
      'captcha_invalid',
    ],
    ['any talk of a code', new ApiError('验证码错误', {}), null, ['验证码错误'], undefined],
    ['a lost connection', new TypeError('Failed to fetch'), '网络请求失败', [], undefined],
  ] as const)('%s', async (_case, failure, formError, captchaErrors, errorType) => {
    const form = submit(failure);
    await form.run();
    expect(form.result.current).toMatchObject({ error: formError, loading: false });
    expect(vi.mocked(form.captcha.handleCaptchaError).mock.calls.flat()).toEqual(captchaErrors);
    expect(form.onError.mock.calls[0]?.[1]).toEqual({ errorType });
  });

  it('brings a new picture for an expired captcha and says nothing', async () => {
    const form = submit(new ApiError('已过期', { result: { errorType: 'captcha_expired' }, code: 9 }));
    await form.run();
    expect(form.captcha.resetCaptcha).toHaveBeenCalledOnce();
    expect(form.captcha.handleCaptchaError).not.toHaveBeenCalled();
    expect(form.result.current.error).toBeNull();
  });

  it('sends nothing with an answer that cannot be right', async () => {
    const form = submit(null, 'K7Q');
    await form.run();
    expect(form.onSubmit).not.toHaveBeenCalled();
    expect(form.result.current.error).toBe('请输入4位图形验证码');
  });
});
