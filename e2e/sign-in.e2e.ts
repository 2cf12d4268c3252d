import { afterAll, beforeAll, expect, it } from 'vitest';
import { DEMO_ACCOUNT, signIn, startTerminal, type Terminal } from './terminal';

let terminal: Terminal;

beforeAll(async () => {
  terminal = await startTerminal();
});
afterAll(() => terminal?.stop());

it('signs in from the login window into the application', async () => {
  const page = await terminal.page('/login');
  expect(await page.evaluate(() => [innerWidth, innerHeight])).toEqual([740, 460]);

  await signIn(page, { ...DEMO_ACCOUNT, password: 'wrong-password' });
  await page.getByText('手机号或密码错误').waitFor();

  await signIn(page);
  await page.waitForURL(/#\/market/);
  await page.getByRole('navigation').first().waitFor();
  expect(await page.evaluate(() => innerWidth)).toBeGreaterThanOrEqual(1024);
});
