import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { signIn, startTerminal, type Terminal } from './terminal';
import { logInToTrading } from './trade';

let terminal: Terminal;
let page: Page;

beforeAll(async () => {
  // The last half hour of copper's options for April.
  terminal = await startTerminal({ env: { QUORVANE_TARVIK_MARKET_TIME: '2026-03-25T14:30' } });
  page = await terminal.page('/login');
  await signIn(page);
  await page.waitForURL(/#\/market/);
  await logInToTrading(page);
});
afterAll(() => terminal?.stop());

const go = (path: string) =>
  page.evaluate((to) => {
    location.hash = to;
  }, path);
const button = (name: string | RegExp) => page.getByRole('button', { name });
const label = (name: RegExp) =>
  page.getByRole('group', { name: '行权价', exact: true }).getByRole('button', { name });

it('goes on with a strategy of which one leg has ended overnight, and sends the rest', async () => {
  const legs = 'CU:260424:C:82000x1,CU:260325:C:84000x-1,CU2605x1,CU2606x-1';
  const answers: (() => Promise<void>)[] = [];
  await page.route(/\/api\/dto\//, (route) => void answers.push(() => route.continue()), { times: 1 });
  await go(`/strategy/builder?symbol=CU202605&strategy=${legs}`);
  await expect.poll(() => answers.length).toBe(1);
  // A leg that is added before the market is there would be lost.
  expect(await button('添加合约').isDisabled()).toBe(true);
  await answers[0]?.();
  await label(/84000C/).waitFor();
  expect(await button('添加合约').isDisabled()).toBe(false);
  // When the first of two futures goes, the other one takes its place under the pointer.
  await button('删除 CU2605').dblclick();
  await button('删除 CU2606').press('Enter');

  await button('策略下单').click();
  const lots = page.getByLabel('策略笔数');
  await lots.waitFor();
  // What is ordered at the end then costs what it did when its ticket was opened.
  terminal.holdAt('2026-03-26T09:05');
  // The front begins its new day a moment later, and would end a ticket that was opened before.
  await page.getByText('上一交易日未发出的委托已关闭').waitFor();
  const notice = page.getByText('cu2604C84000 已到期，以下为到期前的行情');
  await notice.waitFor();
  expect(await label(/84000C/).innerText()).toContain('2604');
  await label(/84000C/).click();
  await button('删除').click();
  await notice.waitFor({ state: 'detached' });

  await button('策略下单').click();
  await lots.fill('2');
  await lots.press('Tab');
  const price = Number(await page.getByLabel(/82000.* 委托价格/).inputValue());
  await page.getByRole('radio', { name: '盈亏分析' }).click();
  await page
    .getByText(`￥${2 * 5 * price}`, { exact: true })
    .first()
    .waitFor();
  await go('/market');
  await lots.waitFor({ state: 'detached' });
  await page.goBack();
  await button('提交 1 个合约 × 2 笔').click();
  await page.getByText(/cu2605C82000 买 2手 @/).waitFor();
});
