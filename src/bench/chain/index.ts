import { measureScrolling, watchWork, withBenchPage } from '../bench-page';
import type { Figure } from '../measure';
import type { ChainBench } from './page/main';

declare const bench: ChainBench;

const median = (values: readonly number[]) =>
  values.toSorted((a, b) => a - b)[values.length >> 1] ?? Number.NaN;

/** Rows in view, and options that change in a frame: at 500 a second, and all at once. */
const CASES = [
  [15, 9],
  [40, 9],
  [15, 180],
  [40, 180],
] as const;

/** A month of 90 strikes with nine columns on either side, and 500 changed quotes a second. */
export function benchChain(): Promise<Figure[]> {
  return withBenchPage(
    'src/bench/chain/page',
    async (page) => {
      const scrolls = await measureScrolling(page);
      const figures: Figure[] = [
        { name: 'Option chain scrolling in a busy market', value: scrolls.frames, unit: 'frames/s' },
        { name: 'Work of the page for a scrolled frame', value: scrolls.work, unit: 'ms' },
      ];
      const readWork = await watchWork(page);
      await page.setViewportSize({ width: 1600, height: 1400 });
      for (const [rows, changes] of CASES) {
        const before = await readWork();
        const taken = await page.evaluate((drawn) => bench.draw(200, ...drawn), [rows, changes] as const);
        const work = ((await readWork()) - before) / taken.length;
        const name = `${rows} rows in view, ${changes} options changed`;
        figures.push(
          { name: `Draw ${name}`, value: median(taken), unit: 'ms' },
          { name: '  with all other work of the page', value: work, unit: 'ms' },
        );
      }
      return figures;
    },
    'canvas',
  );
}
