import type { Page } from 'playwright-core';
import { withBenchPage } from '../bench-page';
import { compareEngines } from '../compare-engines';
import type { Figure } from '../measure';
import { usualWork } from '../page-work';
import type { ChartBench, Engine } from './page/main';

declare const bench: ChartBench;

const TICKS_A_ROUND = 10;

/** Eight charts with four indicators each, all of which get a price at once. */
async function measureDesk(page: Page, visible: number): Promise<Figure> {
  await page.evaluate((count) => bench.showDesk(count), visible);
  const value = await usualWork(page, TICKS_A_ROUND, () =>
    page.evaluate((times) => bench.tickDesk(times), TICKS_A_ROUND),
  );
  await page.evaluate(() => bench.removeDesk());
  const name = `a live price on each of 8 charts with 4 indicators over ${visible.toLocaleString('en')} bars`;
  return { name, value, unit: 'ms' };
}

/** The same 100,000 bars as candles here and in the general chart library. */
export function benchCandlesticks(): Promise<Figure[]> {
  return withBenchPage(
    'charts',
    async (page) => {
      const figures: Figure[] = [];
      for (const visible of [200, 100_000]) {
        const view = `${visible.toLocaleString('en')} candles`;
        const others = { other: 'in echarts' };
        const compared = await compareEngines<Engine>(page, view, 'own', others, {
          show: (engine) =>
            page.evaluate(([one, count]) => bench.show(one, count), [engine, visible] as const),
          step: (step, times) =>
            page.evaluate(([kind, count]) => bench.step(kind, count), [step, times] as const),
          remove: () => page.evaluate(() => bench.remove()),
        });
        figures.push(...compared);
      }
      for (const visible of [350, 2800]) figures.push(await measureDesk(page, visible));
      return figures;
    },
    '#place',
  );
}
