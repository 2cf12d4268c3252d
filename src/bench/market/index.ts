import { signIn, startTerminal } from '../../../e2e/terminal';
import type { Figure } from '../measure';
import { type MarketOpening, watchMarket } from './watch-market';

const ROUNDS = 5;

/** The first page after signing in, and the way back to it. */
export async function benchMarket(): Promise<Figure[]> {
  const terminal = await startTerminal();
  try {
    const page = await terminal.page('/login');
    const first = page.evaluate(watchMarket);
    await signIn(page);
    const figures = describe('Market after signing in', await first);

    const again: MarketOpening[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      await page.evaluate(() => {
        location.hash = '#/workspace';
      });
      await page.locator('[data-slot="sticky-table"]').waitFor({ state: 'detached' });
      const opening = page.evaluate(watchMarket);
      await page.evaluate(() => {
        location.hash = '#/market';
      });
      again.push(await opening);
    }
    const median = (read: (opening: MarketOpening) => number) =>
      again.map(read).toSorted((a, b) => a - b)[ROUNDS >> 1] ?? Number.NaN;
    return [
      ...figures,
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

const describe = (what: string, { toTable, toLines, longestTask }: MarketOpening): Figure[] => [
  { name: `${what}: table and cards`, value: toTable, unit: 'ms' },
  { name: `${what}: lines of the day`, value: toLines, unit: 'ms' },
  { name: `${what}: longest task`, value: longestTask, unit: 'ms' },
];
