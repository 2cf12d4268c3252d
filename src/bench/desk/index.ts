import { DeskMouse } from '../../../e2e/desk-mouse';
import { desk, openDesks, widget } from '../../../e2e/own-desks';
import { type Figure, median } from '../measure';
import { withTerminal } from '../with-terminal';
import { measureDrag } from './measure-drag';
import { type Opening, watchOpening } from './watch-opening';

const WIDGETS = 8;
const ROUNDS = 7;

const DESKS = [
  desk('first', widget('testQuotes', [0, 0, 6, 12])),
  desk(
    'full',
    ...Array.from({ length: WIDGETS }, (_, index) =>
      widget('testQuotes', [(index % 4) * 6, index < 4 ? 0 : 12, 6, 12], {}, `quotes-${index}`),
    ),
  ),
];

/** A tab with eight widgets, live quotes in each. */
export const benchDesk = (): Promise<Figure[]> =>
  withTerminal(async (page) => {
    await openDesks(page, DESKS);
    await page.locator('.workspace-widget-frame li').nth(20).waitFor();

    const openings: Opening[] = [];
    for (let round = 0; round < ROUNDS; round += 1) {
      const opening = page.evaluate(watchOpening, WIDGETS);
      await page.getByRole('tab', { name: 'full' }).click();
      openings.push(await opening);
      if (round < ROUNDS - 1) await page.getByRole('tab', { name: 'first' }).click();
    }
    const toFrames = median(openings.map((each) => each.toFrames));
    const toQuotes = median(openings.map((each) => each.toQuotes));
    return [
      { name: 'Click on a tab to its first picture', value: toFrames, unit: 'ms' },
      {
        name: 'Widgets in that picture, at least',
        value: Math.min(...openings.map((each) => each.frames)),
        unit: '',
      },
      { name: 'Click to live quotes in all widgets', value: toQuotes, unit: 'ms' },
      ...(await measureDrag(page, new DeskMouse(page), 'quotes-1')),
    ];
  });

export { benchLiveWidgets } from './live-widgets';
