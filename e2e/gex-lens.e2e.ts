import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { signIn, startTerminal, type Terminal, until } from './terminal';

let terminal: Terminal;
let page: Page;

beforeAll(async () => {
  terminal = await startTerminal({ env: { QUORVANE_TARVIK_MARKET_TIME: '2026-03-18T14:49' } });
  page = await terminal.page('/login');
  await signIn(page);
  await page.waitForURL(/#\/market/);
  await page.evaluate(() => {
    location.hash = '#/gex/lens/5100502606';
  });
  await page.getByText('2606 当日净 GEX').waitFor();
});
afterAll(() => terminal?.stop());

const figureIn = async (text: Promise<string>) => /[\d.]+/.exec((await text).replace(/\s/g, ''))?.[0];
/** The price as the header, the last bar and the levels have it. */
async function prices() {
  const levels = await page.getByRole('list', { name: /^价位由高到低/ }).getAttribute('aria-label');
  return [
    await figureIn(page.locator('header .text-2xl').first().innerText()),
    await figureIn(page.getByText('收', { exact: true }).locator('..').innerText()),
    /现价 ([\d.]+)/.exec(levels ?? '')?.[1],
  ];
}
const allAgree = async () => new Set(await prices()).size === 1;

it('has one price everywhere, now and at any moment of the day, and no hole after a replay', async () => {
  terminal.holdAt('14:52');
  await until(allAgree);
  const [now] = await prices();

  await page.getByRole('button', { name: /事件详情/ }).click();
  await page.getByRole('button', { name: /触及 Put墙 3.4 后反弹/ }).click();
  await page.keyboard.press('Escape');
  await page.getByRole('region', { name: '回放模式' }).waitFor();
  expect(await page.getByRole('button', { name: /^14:06/ }).getAttribute('aria-pressed')).toBe('true');
  const [, bar, level] = await prices();
  expect([bar, level]).toEqual([level, bar]);
  expect(bar).not.toBe(now);

  terminal.moveTo('14:55');
  await page.getByRole('button', { name: '回到最新' }).click();
  terminal.holdAt('14:56');
  await until(allAgree);
});

it('stays on its feet without the bars of another window, and has them after the next try', async () => {
  await page.route(/\/history\?/, (route) => route.abort());
  await page.getByRole('button', { name: '1周', exact: true }).click();
  await page.getByText('行情暂不可用', { exact: true }).waitFor();
  await page.unrouteAll();
  await page.getByRole('button', { name: '重试' }).first().click();
  await until(allAgree);
});
