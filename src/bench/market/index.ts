import { signIn } from '../../../e2e/terminal';
import { type Figure, median } from '../measure';
import { traceTasks } from '../trace-tasks';
import { goTo, withTerminal } from '../with-terminal';
import { type MarketOpening, watchMarket } from './watch-market';

const ROUNDS = 5;

interface Measured extends MarketOpening {
  /** For so long no key and no click is answered. */
  readonly longestTask: number;
}

/** The first page after signing in, and the way back to it. */
export const benchMarket = (): Promise<Figure[]> =>
  withTerminal(async (page, terminal) => {
    const measure = async (open: () => Promise<unknown>): Promise<Measured> => {
      const endTrace = await traceTasks(terminal.browser, 'market opens');
      const opening = page.evaluate(watchMarket);
      await open();
      return { ...(await opening), longestTask: await endTrace() };
    };
    const first = await measure(() => signIn(page));

    const again: Measured[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      await goTo(page, '#/workspace');
      await page.locator('[data-slot="sticky-table"]').waitFor({ state: 'detached' });
      again.push(await measure(() => goTo(page, '#/market')));
    }
    return [
      ...describe('Market after signing in', first),
      ...describe('Market entered again', {
        toTable: median(again.map(({ toTable }) => toTable)),
        toLines: median(again.map(({ toLines }) => toLines)),
        longestTask: median(again.map(({ longestTask }) => longestTask)),
      }),
    ];
  });

const describe = (what: string, { toTable, toLines, longestTask }: Measured): Figure[] => [
  { name: `${what}: table and cards`, value: toTable, unit: 'ms' },
  { name: `${what}: lines of the day`, value: toLines, unit: 'ms' },
  { name: `${what}: longest task, in processor time`, value: longestTask, unit: 'ms' },
];
