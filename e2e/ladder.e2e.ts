import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { desk, openDesks, widget } from './own-desks';
import { painted, startTerminal, type Terminal } from './terminal';

const CONTRACT = 'rb2605';
const DESK = desk(
  'ladder',
  widget('ladderOrder', [0, 0, 12, 22], { selectedInstrumentId: CONTRACT, volume: 2 }),
  widget('orders', [12, 0, 12, 22], { tab: 'conditional' }),
);

let terminal: Terminal;
let page: Page;

beforeAll(async () => {
  terminal = await startTerminal();
  // What is offered now trades now.
  terminal.holdAt('10:40');
  page = await terminal.page('/login');
  await openDesks(page, [DESK]);
});
afterAll(() => terminal?.stop());

/** A part of the ladder's width, and so many prices below its middle. */
async function clickLadder(part: number, rows: number): Promise<void> {
  await page.getByText(/^买一 \d/).waitFor();
  await painted(page);
  const ladder = page.getByLabel(`${CONTRACT} 价格阶梯`);
  const { width, height } = (await ladder.boundingBox())!;
  await ladder.click({ position: { x: width * part, y: height / 2 + rows * 30 - 15 } });
}
const ticket = () => page.getByRole('dialog', { name: '下单确认' });
const held = () => page.getByText(/^持仓 \d+$/);

it('buys from the ladder, sees it fill, and closes it by a ticket', async () => {
  await clickLadder(0.2, 4);
  await ticket().getByRole('button', { name: '对价', exact: true }).click();
  await ticket()
    .getByRole('button', { name: /^买入开仓 2手 @ \d+/ })
    .click();
  await held().filter({ hasText: '2' }).waitFor();

  await page.getByRole('combobox', { name: '开平' }).click();
  await page.getByRole('option', { name: '平今', exact: true }).click();
  await page.getByRole('button', { name: '卖出', exact: true }).click();
  await ticket()
    .getByRole('button', { name: /^卖出平今 2手 @ \d+/ })
    .click();
  await held().waitFor({ state: 'detached' });
});

it('says that it does not know, when nobody answers for a stop order, and lists the one that there is', async () => {
  await terminal.misbehave({ kind: 'drop-ack', on: 'conditional_order.create' });
  await clickLadder(0.8, 6);
  await page
    .getByRole('dialog', { name: '条件单' })
    .getByRole('button', { name: /^跌破条件卖出/ })
    .click();
  await page.getByText('条件单状态未知').waitFor();
  const stops = page.getByRole('grid', { name: '条件单' }).getByRole('row').filter({ hasText: CONTRACT });
  await stops.first().waitFor();
  expect(await stops.count()).toBe(1);
});
