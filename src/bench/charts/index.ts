import type { Page } from 'playwright-core';
import { withBenchPage } from '../bench-page';
import type { Figure } from '../measure';
import { leastWork, readMemory, watchWork } from '../page-work';
import type { ChartBench, Engine, Step } from './page/main';

declare const bench: ChartBench;

const STEPS: [Step, string][] = [
  ['wheel', 'a turn of the wheel'],
  ['pan', 'a step to the side'],
  ['tick', 'a live price'],
];
const STEPS_A_ROUND = 10;

/** What one engine takes for everything, by the name of what is done. */
async function measureEngine(page: Page, engine: Engine, visible: number): Promise<Map<string, number>> {
  const workOf = await watchWork(page);
  const empty = await readMemory(page);
  const show = () => page.evaluate(([one, count]) => bench.show(one, count), [engine, visible] as const);
  const remove = () => page.evaluate((one) => bench.remove(one), engine);
  const figures = new Map([['first picture', (await workOf(show)).work]]);
  for (const [step, name] of STEPS) {
    const round = [engine, step, STEPS_A_ROUND] as const;
    const run = () => page.evaluate(([one, kind, times]) => bench.step(one, kind, times), round);
    figures.set(name, await leastWork(page, STEPS_A_ROUND, run));
  }
  figures.set('memory', (await readMemory(page)) - empty);
  await remove();
  figures.set('memory after its removal', Math.max(0, (await readMemory(page)) - empty));
  return figures;
}

/** Eight charts with four indicators each, all of which get a price at once. */
async function measureDesk(page: Page, visible: number): Promise<Figure> {
  await page.evaluate((count) => bench.showDesk(count), visible);
  const value = await leastWork(page, STEPS_A_ROUND, () =>
    page.evaluate((times) => bench.tickDesk(times), STEPS_A_ROUND),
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
        const own = await measureEngine(page, 'own', visible);
        const other = await measureEngine(page, 'other', visible);
        for (const [what, value] of own) {
          const unit = what.startsWith('memory') ? 'MB' : 'ms';
          const name = `${visible.toLocaleString('en')} candles, ${what}`;
          figures.push({ name, value, unit });
          figures.push({ name: '  in echarts', value: other.get(what) ?? Number.NaN, unit });
        }
      }
      for (const visible of [350, 2800]) figures.push(await measureDesk(page, visible));
      return figures;
    },
    '#own',
  );
}
