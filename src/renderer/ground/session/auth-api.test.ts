import { afterEach, expect, it, vi } from 'vitest';
import { initApiClient } from '@/http/client/api-client';
import { authApi } from './auth-api';

afterEach(() => vi.unstubAllGlobals());

it('goes on with the picture that was asked for last, also when an earlier one comes after it', async () => {
  const answers: ((result: object) => void)[] = [];
  const bodies: unknown[] = [];
  vi.stubGlobal('fetch', async (_url: string, { body }: RequestInit) => {
    bodies.push(body && JSON.parse(String(body)));
    const result = body ? {} : await new Promise((resolve) => answers.push(resolve));
    return Response.json({ code: 0, result });
  });
  initApiClient({ baseURL: 'https://service.invalid/api', enableClientTicket: false });

  const behind = authApi.generateCaptcha();
  const dialog = authApi.generateCaptcha();
  await vi.waitFor(() => expect(answers).toHaveLength(2));
  answers[1]!({ image: 'data:,', captcha_token: 'of the dialog' });
  await dialog;
  answers[0]!({ image: 'data:,', captcha_token: 'of the form behind it' });
  await behind;

  await authApi.sendSmsCode({ phone: '13800138000', captchaCode: 'M2LD', type: 'reset' });
  expect(bodies.at(-1)).toMatchObject({ captchaToken: 'of the dialog' });
});
