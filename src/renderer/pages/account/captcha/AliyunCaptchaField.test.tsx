// @vitest-environment happy-dom
import { act, cleanup, render } from '@testing-library/react';
import { createRef } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { AliyunCaptchaField, type AliyunCaptchaHandle } from './AliyunCaptchaField';
import { type AliyunInstance, vendorWindow } from './aliyun-captcha';

interface Challenge {
  getInstance(instance: AliyunInstance): void;
  success(token: string): void;
  onClose(reason: string): void;
}

const challenges: Challenge[] = [];

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubEnv('VITE_ALIYUN_CAPTCHA_PREFIX', 'prefix');
  vi.stubEnv('VITE_ALIYUN_CAPTCHA_SCENE_ID', 'scene');
  challenges.length = 0;
  vendorWindow.initAliyunCaptcha = (options) => void challenges.push(options as unknown as Challenge);
});
afterEach(() => {
  cleanup();
  delete vendorWindow.initAliyunCaptcha;
  vi.unstubAllEnvs();
  vi.useRealTimers();
});

it('opens as soon as the vendor has a challenge, and prepares the next once it is solved', async () => {
  const handle = createRef<AliyunCaptchaHandle>();
  const onSolved = vi.fn();
  const onDismiss = vi.fn();
  await act(async () =>
    render(<AliyunCaptchaField ref={handle} value="" onSolved={onSolved} onDismiss={onDismiss} />),
  );
  act(() => handle.current?.open());

  const show = vi.fn();
  const destroyCaptcha = vi.fn();
  const current = challenges.at(-1);
  current?.getInstance({ show, destroyCaptcha });
  vi.runAllTimers();
  expect(show).toHaveBeenCalledOnce();

  current?.onClose('userDismiss');
  expect(onDismiss).toHaveBeenCalledOnce();

  const before = challenges.length;
  act(() => current?.success('eyJ0b2tlbiI6MX0='));
  expect(onSolved).toHaveBeenCalledWith('eyJ0b2tlbiI6MX0=');
  expect(destroyCaptcha).toHaveBeenCalledOnce();
  expect(challenges).toHaveLength(before + 1);
});
