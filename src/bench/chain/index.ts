import { measureScrolling, withBenchPage } from '../bench-page';
import { type Figure, median } from '../measure';
import { watchWork } from '../page-work';
import type { ChainBench } from './page/main';

declare const bench: ChainBench;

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
    'chain',
    async (page) => {
      const scrolls = await measureScrolling(page);
      const figures: Figure[] = [
        { name: 'Option chain scrolling in a busy market', value: scrolls.frames, unit: 'frames/s' },
        { name: 'Work of the page for a scrolled frame', value: scrolls.work, unit: 'ms' },
      ];
      const workOf = await watchWork(page);
      await page.setViewportSize({ width: 1600, height: 1400 });
      for (const [rows, changes] of CASES) {
        const { result: taken, work } = await workOf(() =>
          page.evaluate((drawn) => bench.draw(200, ...drawn), [rows, changes] as const),
        );
        const name = `${rows} rows in view, ${changes} options changed`;
        figures.push(
          { name: `Draw ${name}`, value: median(taken), unit: 'ms' },
          { name: '  with all other work of the page', value: work / taken.length, unit: 'ms' },
        );
      }
      return figures;
    },
    'canvas',
  );
}
