// @vitest-environment happy-dom
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { cleanup, configure, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import type { QuorvaneLoginCredentials } from '@/bridge';
import { initApiClient } from '@/http/client/api-client';
import { DEMO_ACCOUNT, type LocalService, startLocalService } from '@/local-market/service/local-service';
import { authApi, type SignedIn } from '../../../ground/session/auth-api';
import { DesktopLoginForm, type DesktopLoginFormProps } from './DesktopLoginForm';

// The service really checks passwords, and a busy machine takes its time over that.
configure({ asyncUtilTimeout: 10_000 });

/**
 * One service and one data folder serve all tests of this file.
 */
let dataFolder: string;
let service: LocalService;
/**
 * Codes land here instead of on a phone, the newest last.
 */
const sentCodes: string[] = [];

beforeAll(async () => {
  // The page of the real windows may ask the service; happy-dom's would only be let at its own origin.
  Object.assign(
    (window as unknown as { happyDOM: { settings: { fetch: object } } }).happyDOM.settings.fetch,
    {
      disableSameOriginPolicy: true,
    },
  );
  dataFolder = mkdtempSync(join(tmpdir(), 'login-form-'));
  service = await startLocalService({ dataFolder, deliverSms: (_phone, code) => sentCodes.push(code) });
});
afterAll(async () => {
  await service.close();
  // Removed only after the service has closed and no longer works in it.
  rmSync(dataFolder, { recursive: true });
});
beforeEach(() => {
  localStorage.clear();
  // The service's origin is known only once it has started, so the client cannot be set up at
  // module level.
  initApiClient({ baseURL: `${service.webOrigin}/api`, getClientId: () => 'device' });
});
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

/**
 * Renders the form with callbacks that record their names in the order they are called, and
 * collects every record the form wants saved. `remembered` is what the credentials store answers
 * on reading.
 */
function openForm(remembered: QuorvaneLoginCredentials | null = null) {
  const steps: string[] = [];
  const step = (name: string) => vi.fn(() => void steps.push(name));
  const saved: QuorvaneLoginCredentials[] = [];
  const props: DesktopLoginFormProps = {
    storageKeys: { tipDismissedKey: 'tip' },
    apiClientType: 'tarvik',
    credentialsApi: {
      // Answers through a promise, so the form is on screen before the record is; tests that rely
      // on the record first wait for its phone number to appear.
      readQuorvaneLoginCredentials: async () => remembered,
      saveQuorvaneLoginCredentials: async (record) => void saved.push(record),
    },
    persistAuthToken: step('token'),
    onAuthenticated: step('user'),
    onLoginSucceeded: step('measured'),
    onSuccess: step('success'),
    onForgotPassword: vi.fn(),
    onRegister: vi.fn(),
  };
  render(<DesktopLoginForm {...props} />);
  return { steps, saved, props };
}

const type = (placeholder: string, value: string) =>
  fireEvent.change(screen.getByPlaceholderText(placeholder), { target: { value } });
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));

// The limit has to be longer than the 10 seconds a single wait may take, and there are two waits
// here.
it('says why a sign-in failed and lets the user try again', { timeout: 30_000 }, async () => {
  const { steps, saved } = openForm();
  type('请输入手机号', DEMO_ACCOUNT.phone);
  type('请输入密码', 'wrong');
  press('登录');
  await screen.findByText('手机号或密码错误');

  type('请输入密码', DEMO_ACCOUNT.password);
  // Typing takes the old error away before the next attempt is made.
  expect(screen.queryByText('手机号或密码错误')).toBeNull();
  press('登录');
  // The order is part of the contract: measuring comes first, then the token, then the user, and
  // success only after all of them.
  await waitFor(() => expect(steps).toEqual(['measured', 'token', 'user', 'success']));
  // A single record for two attempts: the failed one saved nothing. The phone is kept by default,
  // the password is not.
  expect(saved).toEqual([
    { phone: DEMO_ACCOUNT.phone, password: '', rememberPhone: true, rememberPassword: false },
  ]);
});

it('calls a sign-in off when its form is left, so that it cannot overtake the next one', () => {
  // A promise that never settles holds the sign-in in flight, so only leaving the form can change
  // the signal.
  const asked = vi.spyOn(authApi, 'loginWithPassword').mockReturnValue(new Promise(() => {}));
  openForm();
  type('请输入手机号', DEMO_ACCOUNT.phone);
  type('请输入密码', DEMO_ACCOUNT.password);
  press('登录');
  // The second argument of the call is the abort signal.
  expect(asked.mock.lastCall?.[1]?.aborted).toBe(false);
  // Unmounts the form, as leaving the page would.
  cleanup();
  expect(asked.mock.lastCall?.[1]?.aborted).toBe(true);
});

it('keeps no password whose box is unticked while the service is answering', async () => {
  let answer = (_reply: SignedIn) => {};
  // Hands the promise's `resolve` to the test, which thereby chooses the moment at which the
  // service answers.
  vi.spyOn(authApi, 'loginWithPassword').mockReturnValue(new Promise((resolve) => (answer = resolve)));
  const { steps, saved } = openForm({ ...DEMO_ACCOUNT, rememberPhone: true, rememberPassword: true });
  await screen.findByDisplayValue(DEMO_ACCOUNT.phone);
  press('登录');
  // The box is unticked after the request has left with the password but before its answer is
  // there.
  fireEvent.click(screen.getByRole('checkbox'));
  answer({ clientToken: 'token', user: { id: 1 } });
  await waitFor(() => expect(steps.at(-1)).toBe('success'));
  // One save comes from unticking, one from the successful sign-in. The second would bring the
  // password back if it used the choice made at the time of submitting.
  expect(saved.map(({ password }) => password)).toEqual(['', '']);
});

it('tells an unreachable service from a wrong password', async () => {
  // `fetch` rejects with a `TypeError` when no answer comes at all, whereas a wrong password does
  // get an answer.
  vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  openForm();
  type('请输入手机号', DEMO_ACCOUNT.phone);
  type('请输入密码', DEMO_ACCOUNT.password);
  press('登录');
  await screen.findByText('网络请求失败');
});

it('fills in what was remembered and forgets the password at once when asked to', async () => {
  const { saved } = openForm({ ...DEMO_ACCOUNT, rememberPhone: true, rememberPassword: true });
  await screen.findByDisplayValue(DEMO_ACCOUNT.phone);
  fireEvent.click(screen.getByRole('checkbox'));
  // No sign-in was submitted: unticking alone overwrites the stored password with an empty one.
  expect(saved).toEqual([
    { phone: DEMO_ACCOUNT.phone, password: '', rememberPhone: true, rememberPassword: false },
  ]);
});

it('shows a kept password under no phone but its own', async () => {
  openForm({ ...DEMO_ACCOUNT, rememberPhone: true, rememberPassword: true });
  await screen.findByDisplayValue(DEMO_ACCOUNT.phone);
  const password = screen.getByPlaceholderText<HTMLInputElement>('请输入密码');
  // The change event puts in the whole number at once, so the phone goes from one complete number
  // to another.
  type('请输入手机号', '13900139000');
  expect(password.value).toBe('');
  // Returning to the remembered number brings its password back, so it was hidden and not dropped.
  type('请输入手机号', DEMO_ACCOUNT.phone);
  expect(password.value).toBe(DEMO_ACCOUNT.password);
});

it('keeps what was typed before the remembered sign-in arrived', async () => {
  openForm({ phone: '13900139000', password: 'kept', rememberPhone: true, rememberPassword: true });
  // Runs in the same synchronous stretch as the render, before the form can handle the promise
  // with the remembered record.
  type('请输入手机号', DEMO_ACCOUNT.phone);
  // The ticked box shows that the record has arrived. Without this wait the values could be
  // compared too early and prove nothing.
  await waitFor(() => expect(screen.getByRole('checkbox').getAttribute('aria-checked')).toBe('true'));
  const values = ['请输入手机号', '请输入密码'].map(
    (placeholder) => (screen.getByPlaceholderText(placeholder) as HTMLInputElement).value,
  );
  // The remembered password belongs to the other number and must not appear beside this one.
  expect(values).toEqual([DEMO_ACCOUNT.phone, '']);
});

it('signs in with a code that was sent against the captcha', { timeout: 30_000 }, async () => {
  const { steps, saved } = openForm();
  press('短信验证码登录');
  // A function, because the picture arrives later: `waitFor` calls it again until the image is
  // found.
  const picture = () => screen.getByAltText<HTMLImageElement>('验证码').src;
  // The source is a data URL whose part after the comma is the drawing in base64.
  const drawing = atob((await waitFor(picture)).split(',')[1] ?? '');
  // Takes the single character in front of each closing text tag, so `>K</text>` followed by
  // `>7</text>` gives K7.
  const answer = [...drawing.matchAll(/>([A-Z0-9])<\/text>/g)].map((letter) => letter[1]).join('');
  type('请输入手机号', DEMO_ACCOUNT.phone);
  // Typed in lower case, which has to be accepted just as well.
  fireEvent.change(screen.getByLabelText('图形验证码'), { target: { value: answer.toLowerCase() } });
  press('获取验证码');
  // The countdown starts once the code has been sent, so `sentCodes` holds it from here on.
  await screen.findByText('60秒');
  // The phone is remembered as soon as a code is sent, not only after the sign-in.
  expect(saved.at(-1)?.phone).toBe(DEMO_ACCOUNT.phone);
  fireEvent.change(screen.getByLabelText('短信验证码'), { target: { value: sentCodes.at(-1) } });
  press('登录');
  await waitFor(() => expect(steps.at(-1)).toBe('success'));
});
