import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { initApiClient } from '@/http/client/api-client';
import { authApi } from './auth-api';

/** Of the requests that wait for one, in their order. */
let answers: ((result: object) => void)[];
let bodies: unknown[];

beforeEach(() => {
  answers = [];
  bodies = [];
  vi.stubGlobal('fetch', async (_url: string, { body }: RequestInit) => {
    bodies.push(body && JSON.parse(String(body)));
    const result = await new Promise<object>((resolve) => answers.push(resolve));
    return Response.json({ code: 0, result });
  });
  initApiClient({ baseURL: 'https://service.invalid/api', enableClientTicket: false });
});
afterEach(() => vi.unstubAllGlobals());

const phone = '13800138000';

it('goes on with the picture that was asked for last, also when an earlier one comes after it', async () => {
  const behind = authApi.generateCaptcha();
  const dialog = authApi.generateCaptcha();
  await vi.waitFor(() => expect(answers).toHaveLength(2));
  answers[1]!({ image: 'data:,', captcha_token: 'of the dialog' });
  await dialog;
  answers[0]!({ image: 'data:,', captcha_token: 'of the form behind it' });
  await behind;

  void authApi.sendSmsCode({ phone, captchaCode: 'M2LD', type: 'reset' });
  await vi.waitFor(() => expect(bodies.at(-1)).toMatchObject({ captchaToken: 'of the dialog' }));
});

it('takes a code whose SMS has come before the answer to its request', async () => {
  const sent = authApi.sendSmsCode({ phone, captchaCode: 'M2LD' });
  await vi.waitFor(() => expect(answers).toHaveLength(1));
  void authApi.loginWithSms({ phone, code: '123456', captchaCode: 'M2LD', clientType: 'tarvik' });
  answers[0]!({ smsToken: 'of the SMS' });
  await sent;
  await vi.waitFor(() => expect(bodies.at(-1)).toMatchObject({ code: '123456', smsToken: 'of the SMS' }));
});
