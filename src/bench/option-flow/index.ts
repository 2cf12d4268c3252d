import { withBenchPage } from '../bench-page';
import { traceTasks } from '../market/trace-tasks';
import type { Figure } from '../measure';
import type { OptionFlowBench } from './page/main';

declare const bench: OptionFlowBench;

const ROUNDS = 9;

/** 200 alerts a second, so that every row in view is another one twice a second. */
export function benchAlerts(): Promise<Figure[]> {
  return withBenchPage(
    'src/bench/option-flow/page',
    async (page) => {
      const longest: number[] = [];
      for (let round = 0; round < ROUNDS; round++) {
        const endTrace = await traceTasks(page.context().browser()!, 'alerts come');
        await page.evaluate(() => bench.tell(1_600, 10));
        longest.push(await endTrace());
      }
      longest.sort((a, b) => a - b);
      return [
        { name: 'Option flow, 200 alerts a second: longest task', value: longest[ROUNDS >> 1]!, unit: 'ms' },
        { name: '  in the quietest of the rounds', value: longest[0]!, unit: 'ms' },
      ];
    },
    'main table',
  );
}
