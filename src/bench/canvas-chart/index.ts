import { withBenchPage } from '../bench-page';
import { compareEngines } from '../compare-engines';
import type { Figure } from '../measure';
import { usualWork } from '../page-work';
import type { CanvasChartBench, EngineName } from './page/main';

declare const bench: CanvasChartBench;

const VIEWS = [
  { count: 3000, visible: 3000 },
  { count: 100_000, visible: 200 },
  { count: 100_000, visible: 20_000 },
];
const GAMMA_TICKS = 200;
const TICKS_A_ROUND = 10;

const OTHERS = { candlestick: 'in the candlestick engine', echarts: 'in echarts' };

/** Candles, volumes and two averages, here and in the other two engines. */
export function benchCanvasChart(): Promise<Figure[]> {
  return withBenchPage(
    'canvas-chart',
    async (page) => {
      const figures: Figure[] = [];
      for (const { count, visible } of VIEWS) {
        const name = `${visible.toLocaleString('en')} of ${count.toLocaleString('en')} bars`;
        const compared = await compareEngines<EngineName>(page, name, 'canvas', OTHERS, {
          show: (engine) =>
            page.evaluate(([one, all, some]) => bench.show(one, all, some), [
              engine,
              count,
              visible,
            ] as const),
          step: (step, times) =>
            page.evaluate(([kind, rounds]) => bench.step(kind, rounds), [step, times] as const),
          remove: () => page.evaluate(() => bench.remove()),
        });
        figures.push(...compared);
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
      const value = await usualWork(page, TICKS_A_ROUND, () => run(TICKS_A_ROUND));
      const painting = await run(GAMMA_TICKS);
      return [
        { name: 'a live tick of the gamma page, in all', value, unit: 'ms' },
        { name: '  painting alone, 95th percentile', value: painting, unit: 'ms' },
      ];
    },
    '#place',
  );
}
