import type { Page } from 'playwright-core';
import { watchWork, withBenchPage } from '../bench-page';
import type { Figure } from '../measure';
import type { ChartBench, Engine, Step } from './page/main';

declare const bench: ChartBench;

const STEPS: [Step, string][] = [
  ['wheel', 'a turn of the wheel'],
  ['pan', 'a step to the side'],
  ['tick', 'a live price'],
];
const ROUNDS = 5;
const STEPS_A_ROUND = 10;

async function readMemory(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page);
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  await session.detach();
  return usedSize / 1e6;
}

/** What one engine takes for everything, by the name of what is done. */
async function measureEngine(page: Page, engine: Engine, visible: number): Promise<Map<string, number>> {
  const readWork = await watchWork(page);
  const workOf = async (run: () => Promise<void>) => {
    const before = await readWork();
    await run();
    return (await readWork()) - before;
  };
  const empty = await readMemory(page);
  const show = () => page.evaluate(([one, count]) => bench.show(one, count), [engine, visible] as const);
  const remove = () => page.evaluate((one) => bench.remove(one), engine);
  const figures = new Map([['first picture', await workOf(show)]]);
  for (const [step, name] of STEPS) {
    const rounds: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      const run = () =>
        page.evaluate(([one, kind, times]) => bench.step(one, kind, times), [
          engine,
          step,
          STEPS_A_ROUND,
        ] as const);
      rounds.push((await workOf(run)) / STEPS_A_ROUND);
    }
    figures.set(name, Math.min(...rounds));
  }
  figures.set('memory', (await readMemory(page)) - empty);
  await remove();
  figures.set('memory after its removal', Math.max(0, (await readMemory(page)) - empty));
  return figures;
}

/** Eight charts with four indicators each, all of which get a price at once. */
async function measureDesk(page: Page, visible: number): Promise<Figure> {
  const readWork = await watchWork(page);
  await page.evaluate((count) => bench.showDesk(count), visible);
  const rounds: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const before = await readWork();
    await page.evaluate((times) => bench.tickDesk(times), STEPS_A_ROUND);
    rounds.push(((await readWork()) - before) / STEPS_A_ROUND);
  }
  await page.evaluate(() => bench.removeDesk());
  const name = `a live price on each of 8 charts with 4 indicators over ${visible.toLocaleString('en')} bars`;
  return { name, value: Math.min(...rounds), unit: 'ms' };
}

/** The same 100,000 bars as candles here and in the general chart library. */
export function benchCandlesticks(): Promise<Figure[]> {
  return withBenchPage(
    'src/bench/charts/page',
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
