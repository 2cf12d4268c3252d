import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { chainTable, pressOnChain, reachPrice } from './chain-keys';
import { desk, openDesks, widget } from './own-desks';
import { painted, startTerminal, type Terminal, until } from './terminal';

const DESK = desk('chain', widget('optionChain', [0, 0, 24, 24], { productUnd: 'M' }));

let terminal: Terminal;
let page: Page;

beforeAll(async () => {
  terminal = await startTerminal();
  page = await terminal.page('/login');
  await openDesks(page, [DESK]);
  await page
    .getByRole('button', { name: /展开\d+到期月/ })
    .first()
    .click();
});
afterAll(() => terminal?.stop());

const send = (legs: number) => page.getByRole('button', { name: `提交 ${legs} 个合约` });

/** Prices are drawn, below the ticket; what a click would trade stands beside the pointer. */
async function clickPrice(row: number, trade: RegExp): Promise<void> {
  const { x, y, width } = (await chainTable(page).boundingBox())!;
  const tip = page.getByRole('tooltip').filter({ hasText: trade });
  let part = 1;
  await until(async () => {
    part = part > 0.5 ? part - 0.02 : 0.98;
    await page.mouse.move(x + width * part, y + row * 32);
    await painted(page);
    return tip.isVisible();
  });
  await page.mouse.down();
  await page.mouse.up();
}

it('sends four legs from keyboard and mouse together, names the refused one, and begins anew', async () => {
  await reachPrice(page);
  // And on to the bid of another call.
  await pressOnChain(page, 'Enter', 'ArrowDown', 'ArrowDown', 'ArrowLeft', 'Enter');
  await send(2).waitFor();
  await clickPrice(15, /-P-/);
  await clickPrice(18, /-P-/);
  await send(4).waitFor();

  await terminal.misbehave({ kind: 'refuse', on: 'order.new', message: 'CTP:资金不足' });
  await page.keyboard.press('Shift+Enter');
  await page.keyboard.press('Shift+Enter');
  const refusal = page.getByText(/CTP:资金不足/);
  await refusal.waitFor();
  expect(await refusal.innerText()).toMatch(/合约：m\d{4}-[CP]-\d+/);
  await send(4).waitFor({ state: 'detached' });

  await clickPrice(15, /-P-/);
  await send(1).waitFor();
});

it('sends a built strategy by its key, with the lots that were set by the arrows of its ticket', async () => {
  // The market would move away from the ticket's price.
  terminal.holdAt('10:50');
  await page.evaluate(() => {
    location.hash = '#/strategy/builder?symbol=M202609';
  });
  await page.getByRole('button', { name: '策略下单' }).click();
  const lots = page.getByRole('textbox', { name: '策略笔数' });
  const more = page.locator('[data-slot=number-input]').filter({ has: lots }).getByLabel('Increase');
  for (let count = 1; count < 4; count += 1) await more.click();
  await expect.poll(() => send(1).isEnabled()).toBe(true);
  await page.keyboard.press('Shift+Enter');
  await page.getByText(/^委托已成交 m2609-C-\d+ 买 4手/).waitFor();
});
