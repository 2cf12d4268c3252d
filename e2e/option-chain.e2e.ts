import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { chainTable, pressOnChain, reachPrice, times } from './chain-keys';
import { desk, openDesks, widget } from './own-desks';
import { startTerminal, type Terminal, until } from './terminal';

const DESK = desk(
  'chain',
  widget('optionChain', [0, 0, 17, 24], { productUnd: 'M' }),
  widget('ladderOrder', [17, 0, 7, 24]),
);

let terminal: Terminal;
let page: Page;
beforeAll(async () => {
  // Between two sessions, when every price stands still.
  terminal = await startTerminal({ env: { QUORVANE_TARVIK_MARKET_TIME: '2026-03-18T12:00' } });
  page = await terminal.page('/login');
  await openDesks(page, [DESK]);
});
afterAll(() => terminal?.stop());

const table = () => chainTable(page);
const ticket = () => page.getByRole('dialog');

const press = (...keys: readonly string[]) => pressOnChain(page, ...keys);

/** The numbers after "买一" and "卖一". */
const bestPrices = (text: string) =>
  ['买一', '卖一'].map((side) => Number(text.match(new RegExp(`${side}\\s*([\\d.]+)`))?.[1]));

it('shows one price of a contract on the chain, the ladder and the ticket, also after the night', async () => {
  await page.getByRole('button', { name: '展开2605到期月' }).click();
  await table().waitFor();
  await reachPrice(page);
  for (const time of ['', '2026-03-19T03:00']) {
    if (time) {
      terminal.moveTo(time);
      // The front ends its session in between, and the month is open again after the next login.
      await table().waitFor({ state: 'detached' });
      await table().waitFor();
      await reachPrice(page);
    }
    const bid = await press('ArrowLeft');
    const ask = await press('ArrowRight');
    const strike = ask.match(/^看涨 (\d+) 卖价/)?.[1];
    const shown = [bid, ask].map((cell) => Number(cell.split(' ').at(-1)));
    expect(shown[0]).toBeGreaterThan(0);

    await press('Enter');
    await ticket().getByText(`m2605-C-${strike}`).first().waitFor();
    await page
      .getByRole('combobox')
      .filter({ hasText: `m2605-C-${strike}` })
      .waitFor();
    const ladder = page.locator('section').filter({ hasText: '闪电下单' }).last();
    await expect.poll(async () => bestPrices(await ladder.innerText())).toEqual(shown);
    await expect.poll(async () => bestPrices(await ticket().innerText())).toEqual(shown);
    await press('Enter');
    await ticket().waitFor({ state: 'detached' });
  }
});

it('picks nothing where nobody buys, four legs by keys and mouse, and not a fifth', async () => {
  // From the ask of the calls over the strike to the bid of the puts.
  let cell = await press(...times(9, 'ArrowRight'));
  for (let row = 0; row < 40 && !cell.endsWith('买价 -'); row++) cell = await press('ArrowUp');
  expect(cell).toMatch(/^看跌 \d+ 买价 -$/);
  await press('Enter');
  expect(await ticket().count()).toBe(0);

  await press('ArrowLeft', 'Enter', 'ArrowDown', 'Enter');
  const { width, height } = (await table().boundingBox())!;
  const middle = { x: width / 2 - 36 - 4 * 68 + 32, y: height / 2 };
  await table().click({ position: middle });
  await table().click({ position: { ...middle, y: middle.y + 64 } });
  await until(async () => (await ticket().innerText()).match(/m2605-[CP]-\d+/g)?.length === 4);
  await table().click({ position: { ...middle, y: middle.y + 128 } });
  await page.getByText('每次策略报单最多4个合约').waitFor();
  expect((await ticket().innerText()).match(/m2605-[CP]-\d+/g)).toHaveLength(4);
});
