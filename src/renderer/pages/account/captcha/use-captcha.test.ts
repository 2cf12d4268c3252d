// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { authApi, type CaptchaImage } from '../../../ground/session/auth-api';
import { useCaptcha } from './use-captcha';

it('shows no picture that was asked for before the form was begun anew', async () => {
  const answers: ((reply: CaptchaImage) => void)[] = [];
  vi.spyOn(authApi, 'generateCaptcha').mockImplementation(
    () => new Promise((resolve) => answers.push(resolve)),
  );
  const { result } = renderHook(() => useCaptcha());
  act(() => result.current.resetCaptcha());
  await act(async () => answers[0]!({ image: 'data:,former' }));
  expect(result.current).toMatchObject({ image: '', loading: true });
  await act(async () => answers[1]!({ image: 'data:,new' }));
  expect(result.current).toMatchObject({ image: 'data:,new', loading: false });
  expect(answers).toHaveLength(2);
});
