import type { CDPSession, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { signIn, startTerminal, type Terminal } from './terminal';

let terminal: Terminal;
let page: Page;
let keyboard: CDPSession;

beforeAll(async () => {
  terminal = await startTerminal();
  page = await terminal.page('/login');
  await signIn(page);
  await page.getByRole('button', { name: '搜索品种、菜单、文档' }).waitFor();
  keyboard = await page.context().newCDPSession(page);
  // A pointer that rests above the rows chooses none of them.
  await page.mouse.move(700, 300);

  await page.keyboard.press('/');
  await page.keyboard.type('cu');
  await search().getByRole('option', { name: '沪铜 CU' }).waitFor();
  await page.keyboard.press('Escape');
});
afterAll(() => terminal?.stop());

const search = () => page.getByRole('dialog', { name: '全局搜索' });
const path = () => page.evaluate(() => location.hash);

const press = (key: string, text?: string) =>
  keyboard.send('Input.dispatchKeyEvent', {
    type: text ? 'keyDown' : 'rawKeyDown',
    key,
    text,
    windowsVirtualKeyCode: key === 'Enter' ? 13 : key.toUpperCase().charCodeAt(0),
  });

const insert = (text: string) => keyboard.send('Input.insertText', { text });

/** All keys at once, into a window that is busy: they wait and then arrive without a pause. */
async function typeAhead(text: string): Promise<void> {
  const busy = page.evaluate(() => {
    const end = performance.now() + 150;
    while (performance.now() < end);
  });
  const isTyped = /^\w+$/.test(text);
  await Promise.all([
    busy,
    press('/', '/'),
    ...(isTyped ? [...text].map((letter) => press(letter, letter)) : [insert(text)]),
    press('Enter', '\r'),
  ]);
}

it.each([
  ['沪铜', 'CU'],
  ['铁矿石', 'I'],
  ['豆粕', 'M'],
  ['luowengang', 'RB'],
  ['baitang', 'SR'],
  ['hujin', 'AU'],
  ['ym', 'C'],
  ['zly', 'P'],
  ['cu', 'CU'],
  ['ta', 'TA'],
  ['zhongzheng1000', 'IM'],
  ['au2606', 'AU2606'],
])('opens for %s, typed in one go, the chart of %s', async (text, code) => {
  await page.evaluate(() => {
    location.hash = '#/market';
  });
  await typeAhead(text);
  await page.waitForURL(/#\/chart\/light\//);
  expect(await path()).toMatch(new RegExp(`^#/chart/light/${code}(\\d{4})?$`));
  await search().waitFor({ state: 'detached' });
});

it('chooses nothing with the Enter that ends a composition', async () => {
  const before = await path();
  await press('/', '/');
  await search().waitFor();
  await keyboard.send('Input.imeSetComposition', { text: 'cu', selectionStart: 2, selectionEnd: 2 });
  await press('Enter');
  await insert('cu');
  await search().getByRole('option', { name: '沪铜 CU' }).waitFor();
  expect(await path()).toBe(before);
  await press('Enter', '\r');
  await page.waitForURL(/#\/chart\/light\/CU/);
});

it('reaches pages, documents and single months by keyboard alone', async () => {
  await typeAhead('gex');
  await page.waitForURL(/#\/gex\/lens/);

  await page.keyboard.press('/');
  await page.keyboard.insertText('VIX');
  await page.keyboard.press('Enter');
  const document = page.getByRole('dialog', { name: '为何展示平值隐波而不是VIX？' });
  await document.getByText('反应快、噪声小').waitFor();
  await page.keyboard.press('Escape');
  await document.waitFor({ state: 'detached' });
  // Nothing of the two dialogs is left that would keep the pointer from the page.
  await page.getByRole('button', { name: '市场', exact: true }).click();
  await page.waitForURL(/#\/market/);

  await page.keyboard.press('/');
  await page.keyboard.type('cu');
  const month = search().getByRole('button', { name: '2607', exact: true });
  for (
    let step = 0;
    step < 30 && !(await month.evaluate((e) => e === e.ownerDocument.activeElement));
    step++
  ) {
    await page.keyboard.press('Tab');
  }
  await page.keyboard.press('Enter');
  await page.waitForURL(/#\/chart\/light\/CU2607/);
});

it.each([
  '/volatility/analysis/M',
  '/future/analysis/M',
  '/chart/light/M2609',
  '/gex/lens/M2609',
  '/strategy/optimizer/M2609',
  '/strategy/builder/M2609',
])('stays on the page %s with the product that was found, there or in its own search', async (address) => {
  // The search has rows of the same names.
  const title = (name: RegExp) => page.getByRole('button', { name, expanded: false });
  await page.evaluate((hash) => {
    location.hash = hash;
  }, address);
  await title(/^豆粕 ?M$/).waitFor();
  await typeAhead('沪铜');
  await title(/^沪铜 ?CU$/).waitFor();
  await page.keyboard.press('Control+k');
  await page.keyboard.type('c');
  await page.keyboard.press('Enter');
  await title(/^玉米 ?C$/).waitFor();
  expect(await path()).toContain(address.slice(0, address.lastIndexOf('/')));
});
