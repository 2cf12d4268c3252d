import type { Page } from 'playwright-core';
import type { LayoutRecord } from '@/http/workspace/workspace-contract';
import { DeskMouse } from '../../../e2e/desk-mouse';
import { signIn, startTerminal } from '../../../e2e/terminal';
import { logInToTrading } from '../../../e2e/trade';
import type { Figure } from '../measure';
import { measureDrag } from './measure-drag';
import { type Opening, watchOpening } from './watch-opening';

const WIDGETS = 8;
const ROUNDS = 7;

const quotes = (id: string, x: number, y: number, w: number, h: number) => ({
  id,
  type: 'testQuotes',
  config: {},
  layout: { x, y, w, h },
});

const layout = (name: string, sort: number, widgets: unknown[]): LayoutRecord => ({
  ...{ id: name, name, sort, widgets },
  ...{ icon: 'LAYOUT', version: '1.0.0', activeHotkeysWidgetId: '' },
});

const LAYOUTS = [
  layout('first', 0, [quotes('single', 0, 0, 6, 12)]),
  layout(
    'full',
    1,
    Array.from({ length: WIDGETS }, (_, index) =>
      quotes(`quotes-${index}`, (index % 4) * 6, index < 4 ? 0 : 12, 6, 12),
    ),
  ),
];

/** Shows these tabs in place of the account's own. */
const serveLayouts = (page: Page) =>
  page.route(/\/tarvik\/layouts(\?|$)/, async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, json: { ...(await response.json()), result: LAYOUTS } });
  });

/** A tab with eight widgets, live quotes in each. */
export async function benchDesk(): Promise<Figure[]> {
  const terminal = await startTerminal();
  try {
    const page = await terminal.page('/login');
    await serveLayouts(page);
    await signIn(page);
    await page.waitForURL(/#\/market/);
    await logInToTrading(page);
    await page.getByRole('tab', { name: 'first' }).click();
    await page.locator('.workspace-widget-frame li').nth(20).waitFor();

    const openings: Opening[] = [];
    for (let round = 0; round < ROUNDS; round += 1) {
      const opening = page.evaluate(watchOpening, WIDGETS);
      await page.getByRole('tab', { name: 'full' }).click();
      openings.push(await opening);
      if (round < ROUNDS - 1) await page.getByRole('tab', { name: 'first' }).click();
    }
    const median = (read: (opening: Opening) => number) =>
      openings.map(read).toSorted((a, b) => a - b)[ROUNDS >> 1] ?? Number.NaN;
    return [
      { name: 'Click on a tab to its first picture', value: median(({ toFrames }) => toFrames), unit: 'ms' },
      {
        name: 'Widgets in that picture, at least',
        value: Math.min(...openings.map((each) => each.frames)),
        unit: '',
      },
      { name: 'Click to live quotes in all widgets', value: median(({ toQuotes }) => toQuotes), unit: 'ms' },
      ...(await measureDrag(page, new DeskMouse(page), 'quotes-1')),
    ];
  } finally {
    await terminal.stop();
  }
}
