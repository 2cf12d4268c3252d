import type { Page } from 'playwright-core';
import { withBenchPage } from '../bench-page';
import type { Figure } from '../measure';
import { leastWork, readMemory, watchWork } from '../page-work';
import type { CanvasChartBench, EngineName, Step } from './page/main';

declare const bench: CanvasChartBench;

const STEPS: [Step, string][] = [
  ['wheel', 'a turn of the wheel'],
  ['pan', 'a step to the side'],
  ['tick', 'a live price'],
];
const STEPS_A_ROUND = 10;
const VIEWS = [
  { count: 3000, visible: 3000 },
  { count: 100_000, visible: 200 },
  { count: 100_000, visible: 20_000 },
];
const GAMMA_TICKS = 200;

async function measureEngine(page: Page, name: EngineName, { count, visible }: (typeof VIEWS)[number]) {
  const workOf = await watchWork(page);
  const show = () =>
    page.evaluate(([one, all, some]) => bench.show(one, all, some), [name, count, visible] as const);
  const remove = () => page.evaluate(() => bench.remove());
  // The first one also compiles.
  await show();
  await remove();
  const empty = await readMemory(page);
  const figures = new Map([['first picture', (await workOf(show)).work]]);
  for (const [step, label] of STEPS) {
    const run = () => page.evaluate(([one, times]) => bench.step(one, times), [step, STEPS_A_ROUND] as const);
    figures.set(label, await leastWork(page, STEPS_A_ROUND, run));
  }
  figures.set('memory', (await readMemory(page)) - empty);
  await remove();
  figures.set('memory after its removal', Math.max(0, (await readMemory(page)) - empty));
  return figures;
}

/** Candles, volumes and two averages, here and in the other two engines. */
export function benchCanvasChart(): Promise<Figure[]> {
  return withBenchPage(
    'canvas-chart',
    async (page) => {
      const figures: Figure[] = [];
      for (const view of VIEWS) {
        const own = await measureEngine(page, 'canvas', view);
        const others = {
          'in the candlestick engine': await measureEngine(page, 'candlestick', view),
          'in echarts': await measureEngine(page, 'echarts', view),
        };
        for (const [what, value] of own) {
          const unit = what.startsWith('memory') ? 'MB' : 'ms';
          const { count, visible } = view;
          const name = `${visible.toLocaleString('en')} of ${count.toLocaleString('en')} bars, ${what}`;
          figures.push({ name, value, unit });
          for (const [engine, values] of Object.entries(others))
            figures.push({ name: `  ${engine}`, value: values.get(what) ?? Number.NaN, unit });
        }
      }
      return figures;
    },
    '#place',
  );
}

/** Bar, volume, volatility and marks over a week of minutes, with three studies. */
export function benchGammaPage(): Promise<Figure[]> {
  return withBenchPage(
    'canvas-chart',
    async (page) => {
      const run = (times: number) => page.evaluate((count) => bench.tickGammaPage(count), times);
      await run(20);
      const value = await leastWork(page, STEPS_A_ROUND, () => run(STEPS_A_ROUND));
      const painting = await run(GAMMA_TICKS);
      return [
        { name: 'a live tick of the gamma page, in all', value, unit: 'ms' },
        { name: '  painting alone, 95th percentile', value: painting, unit: 'ms' },
      ];
    },
    '#place',
  );
}
