import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { acts, looks } from './shot-steps';
import { signIn, startTerminal, type Terminal, until } from './terminal';
import { readWatchPanel } from './watch-panel';

let terminal: Terminal;
let page: Page;

beforeAll(async () => {
  terminal = await startTerminal();
  page = await terminal.page('/login');
  await signIn(page);
  await page.locator('tr[data-index]').first().waitFor();
});
afterAll(async () => {
  await terminal?.stop();
});

/** Name, price and change of the products in view. */
const readTable = () =>
  page.locator('[data-slot=sticky-table] tr[data-index]').evaluateAll((rows) =>
    rows.map((row) => {
      const [, product, price, change] = row.children;
      return [product?.querySelector('.truncate'), price, change].map((part) => part?.textContent).join(' ');
    }),
  );

/** The same of the watchlist's front months. */
async function readWatchlist(): Promise<string[]> {
  const texts = await readWatchPanel(page);
  return texts.filter((text) => text.includes('主')).map((text) => text.replace(/\d{4}主/, ''));
}

it('shows after the close what the watchlist shows, also when it was left open since the morning', async () => {
  terminal.moveTo('2026-03-18T15:40');
  const nameOf = (text: string) => text.split(' ')[0];
  await until(async () => {
    const watched = await readWatchlist();
    const names = watched.map(nameOf);
    const shown = (await readTable()).filter((text) => names.includes(nameOf(text)));
    return shown.length > 1 && shown.every((text) => watched.includes(text));
  });
});

it.each(['0.75', '1', '1.5'])('has rows wherever it is scrolled to, at a zoom of %s', async (zoom) => {
  await looks['content-zoom'](page, zoom);
  const rows = page.locator('[data-slot=sticky-table] tr[data-index]');
  await rows.first().waitFor();
  for (const share of [0.3, 0.6, 1]) {
    await page.locator('[data-slot=sticky-table]').evaluate((table, part) => {
      let scroller = table.parentElement;
      while (scroller && !/auto|scroll/.test(getComputedStyle(scroller).overflowY))
        scroller = scroller.parentElement;
      scroller?.scrollTo({ top: (scroller.scrollHeight - scroller.clientHeight) * part });
    }, share);
    // A row stands in the upper, the middle and the lower part of the window.
    const places = [250, 450, 700];
    await until(async () => {
      const found = await page.evaluate(
        (heights) => heights.every((y) => document.elementFromPoint(400, y)?.closest('tr[data-index]')),
        places,
      );
      return found || undefined;
    });
  }
});

it('returns to the top, opens and closes, while things move as users see them', async () => {
  await page.emulateMedia({ reducedMotion: 'no-preference' });
  await looks['content-zoom'](page, '1');
  await acts.route(page, '/flow/option-flow');
  const table = page
    .locator('[data-slot=data-table-scroll]')
    .filter({ has: page.locator('tr[data-index]') })
    .first();
  await table.hover();
  await table.evaluate((element) => {
    element.addEventListener('scrollend', () => element.setAttribute('data-rested', ''), { once: true });
  });
  await page.mouse.wheel(0, 3_000);
  await page.locator('[data-rested]').waitFor();
  expect(await table.evaluate(({ scrollTop }) => scrollTop)).toBeGreaterThan(500);
  await page.getByRole('button', { name: '回到顶部' }).click();
  await expect.poll(() => table.evaluate(({ scrollTop }) => scrollTop)).toBe(0);

  await page.keyboard.press('/');
  const search = page.getByRole('dialog', { name: '全局搜索' });
  await search.waitFor();
  await page.keyboard.press('Escape');
  await search.waitFor({ state: 'detached' });
  // What fades away takes no click any more.
  await page.getByRole('button', { name: '市场', exact: true }).click();
  await page.waitForURL(/#\/market/);
});
