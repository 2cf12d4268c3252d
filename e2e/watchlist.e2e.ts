import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { orderFaults } from '@/local-market/service/faults/fault-file';
import { readServiceFaults } from '@/local-market/service/faults/service-faults';
import { signIn, startTerminal, type Terminal, until } from './terminal';
import { logInToTrading } from './trade';
import { readWatchPanel } from './watch-panel';

const dataFolder = mkdtempSync(join(tmpdir(), 'tarvik-watchlist-'));
let terminal: Terminal;

/** The desk, with the watchlist above it, as a widget on it, and beside it. */
async function openDesk(): Promise<Page> {
  const page = await terminal.page('/login');
  await signIn(page);
  await page.waitForURL(/#\/market/);
  await logInToTrading(page);
  await page.evaluate(() => {
    location.hash = '#/workspace';
  });
  await strip(page).first().waitFor();
  return page;
}

beforeAll(async () => {
  terminal = await startTerminal({ dataFolder });
});
afterAll(async () => {
  await terminal?.stop();
  rmSync(dataFolder, { recursive: true, force: true });
});

const strip = (page: Page) => page.locator('[data-watchlist-symbol]');
const symbols = (page: Page) =>
  strip(page).evaluateAll((cards) => cards.map((card) => (card as HTMLElement).dataset.watchlistSymbol));

it('keeps the edits after one that the service refused', async () => {
  const page = await openDesk();
  const before = await symbols(page);
  orderFaults(
    join(dataFolder, 'service'),
    readServiceFaults([{ path: 'watchlist/items', method: 'POST', status: 422, ms: 3000 }]),
  );
  await page.getByRole('button', { name: '添加自选' }).click();
  await page.getByRole('textbox', { name: '搜索标的' }).fill('豆粕');
  const months = page.getByRole('button', { name: /^\d{4}$/, pressed: false });
  await months.nth(2).waitFor();
  const wanted = await months.evaluateAll((buttons) =>
    buttons.slice(0, 3).map((button) => {
      (button as HTMLElement).click();
      return button.textContent;
    }),
  );
  await expect.poll(() => symbols(page)).toHaveLength(before.length + 3);
  await page.getByText('添加失败').waitFor();
  await page.keyboard.press('Escape');

  const added = wanted.slice(1).map((month) => `M:20${month}`);
  await expect.poll(() => symbols(page)).toEqual([...before, ...added]);
});

it('shows after a restart what it showed before, in the order of a drag, funds included', async () => {
  let page = await terminal.page('/workspace');
  const [first, second, third] = await symbols(page);
  await strip(page).nth(0).hover();
  await page.mouse.down();
  const target = await strip(page).nth(2).boundingBox();
  await page.mouse.move(target!.x + target!.width * 0.6, target!.y + 10, { steps: 10 });
  await page.mouse.up();
  await page.getByText('排序已更新').waitFor();
  const dragged = await symbols(page);
  expect(dragged.slice(0, 3)).toEqual([second, third, first]);
  const names = (rows: string[]) => rows.map((row) => row.split(' ', 1)[0]);
  const panel = names(await readWatchPanel(page));

  await terminal.stop();
  terminal = await startTerminal({ dataFolder });
  page = await openDesk();
  await expect.poll(() => symbols(page)).toEqual(dragged);
  await expect.poll(async () => names(await readWatchPanel(page))).toEqual(panel);
});

it.each(['15:30', '02:40'])('shows one price and change everywhere at %s', async (time) => {
  const page = await terminal.page('/workspace');
  terminal.moveTo(time);
  const readStrip = () =>
    strip(page).evaluateAll((cards) => cards.map((card) => card.textContent?.replace(/[▲▼主]/g, '') ?? ''));
  const readWidget = () =>
    page.locator('section[aria-label="自选列表"] tbody tr[data-index]').evaluateAll((rows) =>
      rows.map((row) => {
        const cells = [...row.querySelectorAll('td')].map((cell) => cell.textContent ?? '');
        return cells
          .slice(0, 3)
          .join('')
          .replace(/[↑↓主]|已过期/g, '');
      }),
    );
  const readPanelWithoutFunds = async () =>
    (await readWatchPanel(page))
      .filter((row) => !row.includes('ETF'))
      .map((row) => row.replace(/ |主|无数据/g, ''));
  // Nobody trades any more; the last quotes may still be on their way.
  const [above, widget, panel] = await until(async () => {
    const all = [await readStrip(), await readWidget(), await readPanelWithoutFunds()];
    return new Set(all.map((rows) => rows.join())).size === 1 ? all : undefined;
  }).catch(async () => [await readStrip(), await readWidget(), await readPanelWithoutFunds()]);
  expect(widget).toEqual(above);
  expect(panel).toEqual(above);
});

/** Pages on by key. The page hears it once it stands and no question is open; what it heard is not said again. */
const pageOn = (page: Page, hasTurned: () => Promise<boolean>) =>
  until(async () => {
    await page.keyboard.press('Alt+ArrowDown');
    return until(hasTurned, 2000).catch(() => undefined);
  });

it('pages through the watchlist by key, on the desk and on the pages of a product', async () => {
  const page = await terminal.page('/workspace');
  const active = () =>
    page.locator('[data-watchlist-symbol]:has([aria-pressed=true])').getAttribute('data-watchlist-symbol');
  // The desk goes for a moment while the session follows the market into another day.
  const listed = await until(async () => {
    const all = await symbols(page);
    return all.length > 0 ? all : undefined;
  });
  for (let turn = 0; turn < 2; turn += 1) {
    const before = await active();
    await pageOn(page, async () => (await active()) !== before);
    expect(await active()).toBe(listed[(listed.indexOf(before ?? '') + 1) % listed.length]);
  }

  for (const path of [
    '/chart/light',
    '/chart/advanced',
    '/gex/lens',
    '/volatility/analysis',
    '/strategy/builder',
  ]) {
    await page.evaluate((hash) => {
      location.hash = hash;
    }, `${path}/ZZ2609`);
    await pageOn(page, async () => !page.url().includes('ZZ2609'));
    const next = page.url();
    expect(next).toContain(`${path}/`);
    await page.keyboard.press('Alt+ArrowDown');
    await until(() => page.url() !== next);
    await page.keyboard.press('Alt+ArrowUp');
    await until(() => page.url() === next);
  }
});

it('gives the panel the focus when it was opened by key', async () => {
  const page = await terminal.page('#/');
  const button = page.getByRole('button', { name: '自选列表', exact: true });
  await button.focus();
  await page.keyboard.press('Enter');
  const panel = page.locator('[data-slot=popover-content][aria-label=自选列表]');
  await panel.waitFor();
  expect(await panel.evaluate((element) => element.contains(document.activeElement))).toBe(true);
  await page.keyboard.press('Escape');
  await panel.waitFor({ state: 'detached' });
  expect(await button.evaluate((element) => element === document.activeElement)).toBe(true);
});
