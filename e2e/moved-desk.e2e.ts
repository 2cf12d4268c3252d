import { setTimeout as delay } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { desk, openDesks, widget } from './own-desks';
import { startTerminal, type Terminal, until } from './terminal';

const DESK = desk(
  '盘口',
  widget('advancedChart', [0, 0, 16, 24], { productUnd: 'M', expiration: '202609' }),
  widget('ladderOrder', [16, 0, 8, 24], { selectedInstrumentId: 'rb2610', volume: 2 }),
);

let terminal: Terminal;
let main: Page;

beforeAll(async () => {
  terminal = await startTerminal();
  main = await terminal.page('/login');
  await openDesks(main, [DESK]);
});
afterAll(() => terminal?.stop());

const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true });
const price = (page: Page) => page.getByLabel('委托价格');

async function choose(name: string, entry: string): Promise<void> {
  await tab(main, name).click({ button: 'right' });
  await main.getByRole('menuitem', { name: entry, exact: true }).click();
}

/** Draws a price on the chart, which then stores all its drawings. */
async function draw(page: Page, top: number, count: number): Promise<void> {
  await page.getByRole('button', { name: '价格线' }).click();
  await page.getByText('图表加载中...').waitFor({ state: 'hidden' });
  const { x, y } = (await page.getByRole('toolbar', { name: '画线工具' }).boundingBox())!;
  await page.mouse.click(x + 300, y + top);
  await until(async () => (await storedDrawings(page)) === count);
}
const storedDrawings = (page: Page) =>
  page.evaluate(() => {
    const [record = '{"sources":{}}'] = Object.entries(localStorage)
      .filter(([key]) => key.startsWith('zent-linetools-chart_'))
      .map(([, text]) => text);
    return Object.keys(JSON.parse(record).sources).length;
  });

/** The chart with its indicators and its layout, and the ladder on its own contract with this price typed. */
async function expectDesk(page: Page, typed: string): Promise<void> {
  await page.getByTitle('M202609，点击搜索品种').waitFor();
  await page.getByText('MACD(12,26,9)').waitFor();
  await page.getByTitle('布局：夜盘').waitFor();
  await page.getByLabel('rb2610 价格阶梯').waitFor();
  expect(await price(page).inputValue()).toBe(typed);
}
const type = async (page: Page, text: string) => {
  await price(page).fill(text);
  await price(page).press('Tab');
};

it('takes contracts, look and drawings into a copy of a tab and another window, but nothing typed', async () => {
  await main.getByTitle('图表类型').click();
  await main.getByText('美国线', { exact: true }).click();
  await main.getByRole('button', { name: '添加或移除图表指标' }).click();
  await main.getByRole('checkbox', { name: 'MACD 平滑异同' }).click();
  await main.keyboard.press('Escape');
  await main.getByRole('button', { name: '布局' }).click();
  await main.getByRole('menuitem', { name: '另存为…' }).click();
  await main.getByRole('textbox', { name: '名称' }).fill('夜盘');
  await main.keyboard.press('Enter');
  await draw(main, 120, 1);
  await type(main, '3400');

  // The copy's bars come after its first tool is picked.
  await main.route(/\/history\?/, (route) => delay(2000).then(() => route.continue()), { times: 1 });
  await choose('盘口', '复制');
  await tab(main, '盘口').waitFor();
  await main.getByRole('textbox', { name: '标签页名称' }).press('Enter');
  await expectDesk(main, '');
  await draw(main, 160, 2);
  await type(main, '3500');

  await tab(main, '盘口').click();
  await expectDesk(main, '3400');
  await choose('盘口', '在新窗口打开');
  const own = await terminal.page('detachedTabId');
  await expectDesk(own, '');
  await draw(own, 200, 3);
  await type(own, '3300');
  await own.close({ runBeforeUnload: true });

  await tab(main, '盘口').click();
  await expectDesk(main, '');
  await draw(main, 240, 4);
  await tab(main, '盘口2').click();
  await expectDesk(main, '3500');

  // A layout brings back what the window has forgotten.
  await main.keyboard.press('Control+r');
  await main.getByTitle('布局', { exact: true }).waitFor();
  await main.getByTitle('M202609，点击搜索品种').waitFor();
  await main.getByTitle('图表类型').filter({ hasText: '美国线' }).waitFor();
  await main.getByTitle('布局', { exact: true }).click();
  await main.getByRole('menuitem', { name: /^夜盘/ }).click();
  await expectDesk(main, '');
  await draw(main, 280, 5);
});
