import type { Page } from 'playwright-core';
import { median } from './measure';

const ROUNDS = 7;

/** Tells how many milliseconds the page computes during a run, however busy the machine is besides. */
export async function watchWork(page: Page) {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const read = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return 1000 * (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN);
  };
  return async <T>(run: () => Promise<T>): Promise<{ result: T; work: number }> => {
    const before = await read();
    const result = await run();
    return { result, work: (await read()) - before };
  };
}

/** The page's work for each of the steps that `run` takes, as it is in most rounds. */
export async function usualWork(page: Page, steps: number, run: () => Promise<unknown>): Promise<number> {
  const workOf = await watchWork(page);
  const rounds: number[] = [];
  for (let round = 0; round < ROUNDS; round++) rounds.push((await workOf(run)).work / steps);
  return median(rounds);
}

/** Megabytes, those of typed arrays included, when nothing more can be thrown away. */
export async function readMemory(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page);
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize, backingStorageSize } = await session.send('Runtime.getHeapUsage');
  await session.detach();
  return (usedSize + backingStorageSize) / 1e6;
}
