import { withBenchPage } from '../bench-page';
import { type Figure, median } from '../measure';
import { traceTasks } from '../trace-tasks';
import type { OptionFlowBench } from './page/main';

declare const bench: OptionFlowBench;

const ROUNDS = 9;

/** 200 alerts a second, so that every row in view is another one twice a second. */
export function benchAlerts(): Promise<Figure[]> {
  return withBenchPage(
    'option-flow',
    async (page) => {
      const longest: number[] = [];
      for (let round = 0; round < ROUNDS; round++) {
        const endTrace = await traceTasks(page.context().browser()!, 'alerts come');
        await page.evaluate(() => bench.tell(1_600, 10));
        longest.push(await endTrace());
      }
      return [
        { name: 'Option flow, 200 alerts a second: longest task', value: median(longest), unit: 'ms' },
        { name: '  in the quietest of the rounds', value: Math.min(...longest), unit: 'ms' },
      ];
    },
    'main table',
  );
}
