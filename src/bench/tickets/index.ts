import { desk, openDesks, widget } from '../../../e2e/own-desks';
import { startTerminal } from '../../../e2e/terminal';
import type { Figure } from '../measure';
import { type TicketOpening, watchTicket } from './watch-ticket';

const ROUNDS = 30;

const QUOTES = desk('quotes', widget('testQuotes', [0, 0, 6, 12]));

const median = (values: readonly number[]) =>
  values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? Number.NaN;

/** From the key that buys to the ticket on the screen, with live quotes beside it. */
export async function benchOrderKey(): Promise<Figure[]> {
  const terminal = await startTerminal();
  try {
    const page = await terminal.page('/login');
    await openDesks(page, [QUOTES]);
    await page.locator('.workspace-widget-frame li').nth(5).click();

    const openings: TicketOpening[] = [];
    for (let round = 0; round < ROUNDS; round += 1) {
      const opening = page.evaluate(watchTicket);
      await page.evaluate(() => {});
      await page.keyboard.press('Shift+KeyB');
      openings.push(await opening);
      await page.keyboard.press('Escape');
    }
    return [
      {
        name: 'Shift+B to the painted ticket',
        value: median(openings.map((o) => o.milliseconds)),
        unit: 'ms',
      },
      { name: 'Frames until then', value: median(openings.map((o) => o.frames)), unit: '' },
      { name: 'Frames until then, at worst', value: Math.max(...openings.map((o) => o.frames)), unit: '' },
    ];
  } finally {
    await terminal.stop();
  }
}
