import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { desk, openDesks, widget } from './own-desks';
import { painted, startTerminal, type Terminal, until } from './terminal';

const chart = { productUnd: 'M', expiration: '202609', indicators: ['MACD'] };
const DESK = desk('chart', widget('chart', [0, 0, 14, 20], chart));

let terminal: Terminal;
let page: Page;

beforeAll(async () => {
  terminal = await startTerminal();
  page = await terminal.page('/login');
  await page.route(/\/history\?/, (route) => route.fulfill({ status: 500, body: '{}' }), { times: 1 });
  await openDesks(page, [DESK]);
});
afterAll(() => terminal?.stop());

it('loads a history again that failed, keeps changed parameters, and buys what it shows', async () => {
  await page.getByRole('button', { name: '重试' }).click();
  const legend = page.getByText('MACD(12,26,9)');
  await legend.waitFor();

  const settings = page.getByRole('button', { name: '设置MACD指标' });
  await until(async () => {
    const { x, y } = (await legend.boundingBox())!;
    await page.mouse.move(x + 200, y + 30);
    await painted(page);
    return settings.isVisible();
  });
  await settings.click();
  await page.getByRole('textbox', { name: '参数2' }).fill('30');
  await page.getByRole('button', { name: '确定' }).click();
  await page.getByText('MACD(12,30,9)').waitFor();

  await page.getByText(/^收:/).first().click();
  await page.keyboard.press('Shift+B');
  const ticket = page.getByRole('dialog', { name: '下单确认' });
  await ticket.waitFor();
  expect(await ticket.innerText()).toContain('m2609');
});
