import { setTimeout as delay } from 'node:timers/promises';

export interface Figure {
  name: string;
  value: number;
  unit: string;
}

const TOTAL_MS = 1200;
/** Short enough for some rounds to pass without another program getting in between. */
const ROUND_MS = 4;

/** Milliseconds that one run takes, from the fastest round. */
export function measure(run: () => void): number {
  const end = performance.now() + TOTAL_MS;
  let fastest = Number.POSITIVE_INFINITY;
  for (let start = performance.now(); start < end; start = performance.now()) {
    let elapsed = 0;
    let runs = 0;
    while (elapsed < ROUND_MS) {
      run();
      runs++;
      elapsed = performance.now() - start;
    }
    fastest = Math.min(fastest, elapsed / runs);
  }
  return fastest;
}

export const median = (values: readonly number[]): number =>
  values.toSorted((a, b) => a - b)[values.length >> 1] ?? Number.NaN;

/** The share of a core that this process takes for the next while. */
export async function measureLoad(milliseconds: number): Promise<number> {
  const started = performance.now();
  const before = process.cpuUsage();
  await delay(milliseconds);
  const { user, system } = process.cpuUsage(before);
  return (user + system) / 1000 / (performance.now() - started);
}
