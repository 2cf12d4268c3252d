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
