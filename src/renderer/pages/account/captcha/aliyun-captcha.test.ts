import { afterEach, describe, expect, it, vi } from 'vitest';
import { getAliyunCaptchaPublicConfig, isAliyunCaptchaEnabled, pickAliyunMessage } from './aliyun-captcha';

afterEach(() => {
  vi.unstubAllEnvs();
  vi.unstubAllGlobals();
});

describe('the vendor’s captcha', () => {
  it('is on only outside the desktop shell, in a build that sets it up', () => {
    expect(isAliyunCaptchaEnabled()).toBe(false);
    vi.stubEnv('VITE_ALIYUN_CAPTCHA_PREFIX', ' abc ');
    vi.stubEnv('VITE_ALIYUN_CAPTCHA_SCENE_ID', 'scene');
    vi.stubEnv('VITE_ALIYUN_CAPTCHA_REGION', ' ');
    expect(getAliyunCaptchaPublicConfig()).toEqual({ prefix: 'abc', sceneId: 'scene', region: 'cn' });
    expect(isAliyunCaptchaEnabled()).toBe(true);
    vi.stubGlobal('electronAPI', {});
    expect(isAliyunCaptchaEnabled()).toBe(false);
    vi.unstubAllGlobals();
    vi.stubGlobal('navigator', { userAgent: 'Chrome/140 ELECTRON/38' });
    expect(isAliyunCaptchaEnabled()).toBe(false);
  });

  it.each([
    [new Error('offline'), 'offline'],
    ['text', 'text'],
    [{ message: 'late' }, 'late'],
    [{ code: 'F001', msg: 'wrong' }, 'F001: wrong'],
    [7, ''],
  ])('reads %o as %s', (value, text) => {
    expect(pickAliyunMessage(value)).toBe(text);
  });
});
