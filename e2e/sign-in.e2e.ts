import { dirname, join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { ACCOUNT_PATHS } from '@/http/account/account-contract';
import { http, initApiClient } from '@/http/client/api-client';
import { orderFaults } from '@/local-market/service/faults/fault-file';
import { readServiceFaults } from '@/local-market/service/faults/service-fault';
import { DEMO_ACCOUNT, signIn, startTerminal, type Terminal } from './terminal';

let terminal: Terminal;
let page: Page;

beforeAll(async () => {
  terminal = await startTerminal();
  page = await terminal.page('/login');
});
afterAll(() => terminal?.stop());

it('signs in from the login window into the application', async () => {
  expect(await page.evaluate(() => [innerWidth, innerHeight])).toEqual([740, 460]);

  await page.context().setOffline(true);
  await signIn(page);
  await page.getByText('网络请求失败').waitFor();
  await page.context().setOffline(false);

  await signIn(page, { ...DEMO_ACCOUNT, password: 'wrong-password' });
  await page.getByText('手机号或密码错误').waitFor();

  await signIn(page);
  await page.waitForURL(/#\/market/);
  await page.getByRole('navigation').first().waitFor();
  expect(await page.evaluate(() => innerWidth)).toBeGreaterThanOrEqual(1024);
});

it('says that other devices have ended the session, and lets the user sign in again', async () => {
  // A fresh sign-in overlooks refusals for a while; a page that starts signed in does not.
  const checked = page.waitForResponse((response) => response.url().endsWith(`/${ACCOUNT_PATHS.authUser}`));
  await page.keyboard.press('F5');
  await checked;

  for (const device of ['phone', 'tablet', 'office']) await signInOn(device);
  // Whenever its live link comes back, the page asks for the user's desks.
  const faults = readServiceFaults([{ path: 'mqtt', ms: 100 }]);
  orderFaults(join(dirname(terminal.userData), 'service'), faults);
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
