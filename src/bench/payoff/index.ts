import type { Page } from 'playwright-core';
import { withBenchPage } from '../bench-page';
import { type Figure, median } from '../measure';
import { watchWork } from '../page-work';
import type { PayoffBench, Step } from './page/main';

declare const bench: PayoffBench;

const STEPS: [Step, string][] = [
  ['date', 'Move the date'],
  ['range', 'Widen the range'],
  ['volatility', 'Raise the volatility'],
  ['strike', 'Drag a leg to the next strike'],
  ['refresh', 'Take new market data'],
];
const STEPS_A_ROUND = 60;
/** An hour of two refreshes a second. */
const HOUR = 7200;

async function readMemory(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page);
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  await session.detach();
  return usedSize / 1e6;
}

/** The analysis of four legs, as large as the screen. */
export function benchPayoff(): Promise<Figure[]> {
  return withBenchPage(
    'payoff',
    async (page) => {
      await page.setViewportSize({ width: 1920, height: 1080 });
      const run = (step: Step, times: number) =>
        page.evaluate(([one, count]) => bench.run(one, count), [step, times] as const);
      const workOf = await watchWork(page);
      const figures: Figure[] = [];
      for (const [step, name] of STEPS) {
        await run(step, STEPS_A_ROUND);
        const { result: frames, work } = await workOf(() => run(step, STEPS_A_ROUND));
        figures.push(
          { name: `${name}: work of the page`, value: work / STEPS_A_ROUND, unit: 'ms' },
          { name: '  between two frames', value: median(frames), unit: 'ms' },
          { name: '  at most', value: Math.max(...frames), unit: 'ms' },
        );
      }
      await run('refresh', 100);
      const before = await readMemory(page);
      await run('refresh', HOUR);
      const value = (await readMemory(page)) - before;
      return [...figures, { name: `Memory more after ${HOUR} refreshes`, value, unit: 'MB' }];
    },
    'svg',
  );
}
