import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { ACCOUNT_PATHS } from '@/http/account/account-contract';
import { http, initApiClient } from '@/http/client/api-client';
import { acts } from './shot-steps';
import { DEMO_ACCOUNT, signIn, startTerminal, type Terminal } from './terminal';

let terminal: Terminal;
let page: Page;

beforeAll(async () => {
  terminal = await startTerminal();
  page = await terminal.page('/login');
});
afterAll(() => terminal?.stop());

it('signs in from the login window into the application', async () => {
  const size = () => page.evaluate(() => [innerWidth, innerHeight]);
  await expect.poll(size).toEqual([740, 460]);

  await page.context().setOffline(true);
  await signIn(page);
  await page.getByText('网络请求失败').waitFor();
  await page.context().setOffline(false);

  await signIn(page, { ...DEMO_ACCOUNT, password: 'wrong-password' });
  await page.getByText('手机号或密码错误').waitFor();

  await signIn(page);
  await page.waitForURL(/#\/market/);
  await page.getByRole('navigation').first().waitFor();
  await expect.poll(async () => (await size())[0]).toBeGreaterThanOrEqual(1024);
});

it('says that other devices have ended the session, and lets the user sign in again', async () => {
  // A fresh sign-in overlooks refusals for a while; a page that starts signed in does not.
  await Promise.all([page.waitForEvent('load'), page.keyboard.press('Control+r')]);
  await page.getByRole('navigation').first().waitFor();

  for (const device of ['phone', 'tablet', 'office']) await signInOn(device);
  // The ranking asks for the user's own columns.
  await acts.route(page, '/flow/ranking');
  const notice = page.getByRole('dialog', { name: '当前设备已下线' });
  await notice.getByText('当前最多支持 3 台设备同时在线').waitFor();
  await notice.getByRole('button', { name: '重新登录' }).click();
  await signIn(page);
  await page.waitForURL(/#\/market/);
});

async function signInOn(device: string): Promise<void> {
  const webOrigin = await page.evaluate('quorvaneServiceSettings.webOrigin');
  initApiClient({ baseURL: `${webOrigin}/api`, getClientId: () => device });
  await http({ path: ACCOUNT_PATHS.loginPassword, method: 'POST', body: DEMO_ACCOUNT });
}
