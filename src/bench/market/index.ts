import { signIn, startTerminal } from '../../../e2e/terminal';
import type { Figure } from '../measure';
import { traceTasks } from './trace-tasks';
import { type MarketOpening, watchMarket } from './watch-market';

const ROUNDS = 5;

interface Measured extends MarketOpening {
  /** For so long no key and no click is answered. */
  readonly longestTask: number;
}

/** The first page after signing in, and the way back to it. */
export async function benchMarket(): Promise<Figure[]> {
  const terminal = await startTerminal();
  try {
    const page = await terminal.page('/login');
    const goTo = (hash: string) =>
      page.evaluate((next) => {
        location.hash = next;
      }, hash);
    const measure = async (open: () => Promise<unknown>): Promise<Measured> => {
      const endTrace = await traceTasks(terminal.browser, 'market opens');
      const opening = page.evaluate(watchMarket);
      await open();
      return { ...(await opening), longestTask: await endTrace() };
    };
    const first = await measure(() => signIn(page));

    const again: Measured[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      await goTo('#/workspace');
      await page.locator('[data-slot="sticky-table"]').waitFor({ state: 'detached' });
      again.push(await measure(() => goTo('#/market')));
    }
    const median = (read: (opening: Measured) => number) =>
      again.map(read).toSorted((a, b) => a - b)[ROUNDS >> 1] ?? Number.NaN;
    return [
      ...describe('Market after signing in', first),
      ...describe('Market entered again', {
        toTable: median(({ toTable }) => toTable),
        toLines: median(({ toLines }) => toLines),
        longestTask: median(({ longestTask }) => longestTask),
      }),
    ];
  } finally {
    await terminal.stop();
  }
}

const describe = (what: string, { toTable, toLines, longestTask }: Measured): Figure[] => [
  { name: `${what}: table and cards`, value: toTable, unit: 'ms' },
  { name: `${what}: lines of the day`, value: toLines, unit: 'ms' },
  { name: `${what}: longest task, in processor time`, value: longestTask, unit: 'ms' },
];
