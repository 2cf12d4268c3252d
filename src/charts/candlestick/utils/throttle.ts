/** Passes a call on when more than `wait` milliseconds have gone since the last it passed; others are dropped. */
export function throttle<Arguments extends unknown[], Result>(
  call: (...given: Arguments) => Result,
  wait: number,
): (...given: Arguments) => Result | undefined {
  let last = Number.NEGATIVE_INFINITY;
  return (...given) => {
    const now = performance.now();
    if (now - last <= wait) return undefined;
    last = now;
    return call(...given);
  };
}
