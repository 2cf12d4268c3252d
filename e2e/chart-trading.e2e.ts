import type { Locator, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { desk, openDesks, widget } from './own-desks';
import { looks } from './shot-steps';
import { painted, startTerminal, type Terminal } from './terminal';

const CONTRACT = 'rb2605';
const DESK = desk(
  'chart',
  widget('chart', [0, 0, 14, 22], { productUnd: 'RB', expiration: '202605' }),
  widget('positions', [14, 0, 10, 22]),
);

let terminal: Terminal;
let page: Page;

beforeAll(async () => {
  terminal = await startTerminal();
  page = await terminal.page('/login');
  await openDesks(page, [DESK]);
});
afterAll(() => terminal?.stop());

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
const order = () => button(/^拖动改价或查看委托/);
const orderAt = (price: number) => page.getByTitle(new RegExp(`@ ${price}$`));
const ticket = (name = '下单确认') => page.getByRole('dialog', { name });
const middleOf = async (locator: Locator) => {
  await painted(page);
  const { x, y, width, height } = (await locator.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
};
const candles = async () => (await page.locator('canvas').first().boundingBox())!;

/** What an order would cost that is placed at this height of the screen. */
async function priceAt(y: number): Promise<number> {
  const { x } = await candles();
  await page.mouse.move(x + 40, y - 1);
  await page.mouse.move(x + 40, y);
  await painted(page);
  const name = await button(/^在价格 \d+ 创建订单$/).getAttribute('aria-label');
  return Number(/\d+/.exec(name ?? ''));
}

async function drag(from: { x: number; y: number }, down: number): Promise<void> {
  await page.mouse.move(from.x, from.y);
  await page.mouse.down();
  for (const part of [0.3, 0.6, 1]) await page.mouse.move(from.x, from.y + down * part);
  await page.mouse.up();
}

/** A place on the right axis of the prices. */
const axis = async () => {
  const { x, y, width, height } = await candles();
  return { x: x + width + 30, y: y + height / 2 };
};

it.each(['1.5', '1', '0.75'])(
  'keeps an order on its price, and takes it to another, at a zoom of %s',
  async (zoom) => {
    await looks['content-zoom'](page, zoom);
    await order().waitFor({ state: 'detached' });
    await page.getByText(/^收:/).first().waitFor();
    const { x, y, width, height } = await candles();
    const wanted = await priceAt(y + height * 0.6);
    await button(/^在价格/).click();
    await button('买入当前合约').click();
    await ticket()
      .getByRole('button', { name: `买入开仓 1手 @ ${wanted}` })
      .click();
    await order().waitFor();

    // No quote shall put right what a zoom leaves behind.
    await terminal.misbehave({ kind: 'mute-quotes', ms: 15_000 });
    await page.mouse.move(x + width / 2, y + 20);
    await page.mouse.wheel(0, -100);
    const shown = async () => priceAt((await middleOf(order())).y);
    await expect.poll(shown).toBe(wanted);
    const before = await middleOf(order());
    await drag(await axis(), 60);
    await expect.poll(async () => Math.abs((await middleOf(order())).y - before.y)).toBeGreaterThan(2);
    await expect.poll(shown).toBe(wanted);

    await drag(await middleOf(order()), 40);
    const change = await page.getByText(`${wanted} → `).innerText();
    const price = Number(change.split('→')[1]);
    expect(price).toBeLessThan(wanted);
    await button('确认改价').click();
    await page.getByText(`改单已提交 ${CONTRACT} 1手 @ ${price}`).waitFor();
    await orderAt(wanted).waitFor({ state: 'detached' });
    await orderAt(price).waitFor();
    await expect.poll(shown).toBe(price);

    // The offer of another order makes way for the one that is there.
    await order().hover();
    await button(/^撤销委托/).click();
    await button('确定撤单').click();
    await order().waitFor({ state: 'detached' });
  },
);

/** Wherever the market goes meanwhile, the ticket's order trades. */
async function raisePrice(by: number): Promise<void> {
  const field = ticket().getByRole('textbox', { name: /委托价格$/ });
  await field.fill(String(Number(await field.inputValue()) + by));
}

it('closes a position whose lots another order holds, and opens none', async () => {
  const position = page.getByRole('group', { name: /^净多1手/ });
  const rows = page.getByRole('treegrid', { name: '持仓' }).getByRole('row').filter({ hasText: CONTRACT });
  await button(`买入 ${CONTRACT}`).filter({ hasText: /\d/ }).click();
  await raisePrice(20);
  await ticket()
    .getByRole('button', { name: /^买入开仓 1手/ })
    .click();
  await rows.waitFor();
  // Its label moves with the market.
  await terminal.misbehave({ kind: 'mute-quotes', ms: 10_000 });
  await position.hover();
  await drag(await middleOf(button(/^向上拖动，设置多单止盈价格/)), -100);
  await ticket('多单止盈')
    .getByRole('button', { name: /^卖出平仓 1手/ })
    .click();
  await order().waitFor();

  // The offer of another order comes at the same height, and must not lie over it.
  const buttonAtCross = async () => {
    const cross = await middleOf(button('平仓'));
    await priceAt(cross.y);
    return page.evaluate(
      ({ x, y }) => document.elementFromPoint(x, y)?.closest('button')?.getAttribute('aria-label'),
      cross,
    );
  };
  // The label may move once more with the market.
  await expect.poll(buttonAtCross).toBe('平仓');
  await button('平仓').click();
  await raisePrice(-20);
  await ticket()
    .getByRole('button', { name: /^卖出平仓 1手/ })
    .click();
  await button('确认撤单并重挂').click();
  await rows.waitFor({ state: 'detached' });
  await order().waitFor({ state: 'detached' });
});
