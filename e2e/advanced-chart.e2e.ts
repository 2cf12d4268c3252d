import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, expect, it } from 'vitest';
import { desk, openDesks, widget } from './own-desks';
import { signIn, startTerminal, type Terminal, until } from './terminal';

const DESK = desk(
  'chart',
  widget('advancedChart', [0, 0, 16, 24], { productUnd: 'M', expiration: '202609' }),
);

const dataFolder = mkdtempSync(join(tmpdir(), 'tarvik-'));
let terminal: Terminal;

afterAll(async () => {
  await terminal?.stop();
  rmSync(dataFolder, { recursive: true, force: true });
});

const storedDrawings = (page: Page) =>
  page.evaluate(() =>
    Object.entries(localStorage)
      .filter(([key]) => key.startsWith('zent-linetools-chart_'))
      .map(([, record]) => Object.keys(JSON.parse(record).sources).length),
  );

it('keeps indicators, drawings and contract in a layout over a restart, and buys what it shows', async () => {
  terminal = await startTerminal({ dataFolder });
  let page = await terminal.page('/login');
  await openDesks(page, [DESK]);

  await page.getByRole('button', { name: '添加或移除图表指标' }).click();
  await page.getByRole('checkbox', { name: 'MA 移动平均' }).click();
  await page.getByRole('checkbox', { name: 'MACD 平滑异同' }).click();
  await page.getByRole('button', { name: '设置MACD指标' }).last().click();
  await page.getByRole('textbox', { name: '参数2' }).fill('30');
  await page.getByRole('button', { name: '确定' }).click();
  await page.keyboard.press('Escape');
  await page.getByText('MACD(12,30,9)').waitFor();

  // Both legends tell of the candle under the pointer, not of the newest one, which stands still meanwhile.
  terminal.holdAt('2026-03-18T10:40');
  await page.getByText('10:40:0').waitFor();
  const legends = () =>
    Promise.all(
      [/^收:/, 'MACD(12,30,9)'].map((name) => page.getByText(name).first().locator('..').innerText()),
    );
  const newest = await legends();
  const candles = (await page.locator('canvas').first().boundingBox())!;
  await page.mouse.move(candles.x + candles.width / 4, candles.y + 100);
  await until(async () => (await legends()).every((text, at) => text !== newest[at]));
  terminal.moveTo('10:41');

  const { x, y } = (await page.getByRole('toolbar', { name: '画线工具' }).boundingBox())!;
  for (const [tool, left] of [
    ['趋势线', 150],
    ['斐波那契回撤', 350],
  ] as const) {
    await page.getByRole('button', { name: tool }).click();
    await page.mouse.click(x + left, y + 120);
    await page.mouse.click(x + left + 100, y + 180);
  }
  await page.getByRole('button', { name: '价格线' }).click();
  await page.mouse.click(x + 500, y + 90);
  await page.getByRole('button', { name: '自由画笔' }).click();
  await page.mouse.move(x + 550, y + 120);
  await page.mouse.down();
  for (const step of [20, 40, 60]) await page.mouse.move(x + 550 + step, y + 120 + step);
  await page.mouse.up();
  await page.getByRole('button', { name: '布局' }).click();
  await page.getByRole('menuitem', { name: '另存为…' }).click();
  await page.getByRole('textbox', { name: '名称' }).fill('我的布局');
  await page.keyboard.press('Enter');
  await until(async () => (await storedDrawings(page)).join() === '4');

  // An option that is picked in the chart is what the keys then buy.
  await page.getByTitle(/点击搜索品种/).click();
  await page.getByPlaceholder('搜索代码、名称或拼音').fill('M2609C3000');
  await page.getByRole('option', { name: /^M2609C3000/ }).click();
  await page.getByRole('button', { name: '豆粕 2609购3000' }).waitFor();
  await page.getByText(/^收:/).first().click();
  await page.keyboard.press('Shift+B');
  const ticket = page.getByRole('dialog', { name: '下单确认' });
  await ticket.waitFor();
  expect(await ticket.innerText()).toContain('m2609-C-3000');

  await terminal.stop();
  terminal = await startTerminal({ dataFolder });
  page = await terminal.page('/login');
  await signIn(page);
  await page.waitForURL(/#\/market/);
  await page.evaluate(() => {
    location.hash = '#/chart/advanced/CU2605';
  });
  await page.getByRole('button', { name: '沪铜 2605' }).waitFor();
  // A year of short bars is wider than any chart.
  await page.getByRole('button', { name: '1年', exact: true }).click();
  const day = page.getByRole('group', { name: '周期' }).getByRole('button', { name: '1日' });
  await until(async () => (await day.getAttribute('aria-pressed')) === 'true');
  await page.getByRole('button', { name: '布局' }).click();
  await page.getByRole('menuitem', { name: /^我的布局/ }).click();
  await page.getByRole('button', { name: '豆粕 2609' }).waitFor();
  await page.getByText('MACD(12,30,9)').waitFor();
  await page.getByText('ATMV:').first().waitFor();
  // The chart has them again: what it takes away is gone from the layout, too.
  expect(await storedDrawings(page)).toEqual([4]);
  await until(async () => {
    await page.getByRole('button', { name: '清除全部绘图' }).click();
    return (await storedDrawings(page)).length === 0;
  });
});
