import { withBenchPage } from '../bench-page';
import type { Figure } from '../measure';
import { usualWork } from '../page-work';
import type { SmileBench, SmileChange } from './page/main';

declare const bench: SmileBench;

const CHANGES: [SmileChange, string][] = [
  ['prices', 'prices alone'],
  ['interest', 'open interest'],
  ['volatilities', 'all volatilities'],
];
const CHANGES_A_ROUND = 4;

/** The live smile of a month with 90 strikes. */
export const benchSmile = (): Promise<Figure[]> =>
  withBenchPage(
    'smile',
    async (page) => {
      const figures: Figure[] = [];
      for (const [change, name] of CHANGES) {
        const run = () =>
          page.evaluate(([what, times]) => bench.run(what, times), [change, CHANGES_A_ROUND] as const);
        await run();
        const value = await usualWork(page, CHANGES_A_ROUND, run);
        figures.push({ name: `Work of the live smile for a change of ${name}`, value, unit: 'ms' });
      }
      return figures;
    },
    'canvas',
  );
