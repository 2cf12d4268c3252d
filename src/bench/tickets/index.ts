import { desk, openDesks, widget } from '../../../e2e/own-desks';
import { type Figure, median } from '../measure';
import { withTerminal } from '../with-terminal';
import { type TicketOpening, watchTicket } from './watch-ticket';

const ROUNDS = 30;

const QUOTES = desk('quotes', widget('testQuotes', [0, 0, 6, 12]));

/** From the key that buys to the ticket on the screen, with live quotes beside it. */
export const benchOrderKey = (): Promise<Figure[]> =>
  withTerminal(async (page) => {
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
  });
