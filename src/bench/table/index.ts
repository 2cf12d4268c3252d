import { framesPerSecond, measureScrolling, withBenchPage } from '../bench-page';
import type { Figure } from '../measure';
import type { TableBench } from './page/main';

declare const bench: TableBench;

/** 10,000 rows of 20 columns fill the screen, and 200 of their cells change ten times a second. */
export function benchTable(): Promise<Figure[]> {
  return withBenchPage('table', async (page) => {
    const idle = await page.evaluate(() => bench.idle());
    const scrolls = await measureScrolling(page);
    const { changes, cellRenders, rowRenders } = await page.evaluate(() => bench.change(50));
    const sorts = await page.evaluate(() => bench.sort(11));
    const resizes = await page.evaluate(() => bench.resize(30));
    return [
      { name: 'Table standing still', value: framesPerSecond(idle), unit: 'frames/s' },
      { name: 'Table scrolling while its cells change', value: scrolls.frames, unit: 'frames/s' },
      { name: 'Work of the page for a scrolled frame', value: scrolls.work, unit: 'ms' },
      { name: 'Cells drawn for a changed cell', value: cellRenders / changes, unit: 'cells' },
      { name: 'Other cells drawn meanwhile', value: rowRenders, unit: 'cells' },
      { name: 'Sort 10,000 rows, click to picture', value: Math.min(...sorts), unit: 'ms' },
      { name: 'Column resized by a step, to the picture', value: Math.min(...resizes), unit: 'ms' },
    ];
  });
}
