/** For notices of what nothing else on the screen tells of. */
export const STAYING_MS = 20_000;

/**
 * Calls back after some time during which the window could be seen. Returns what stops the clock.
 *
 * A notice that came while the terminal was minimised must still be there when the user returns.
 */
export function afterSeenFor(milliseconds: number, callback: () => void): () => void {
  let left = milliseconds;
  let startedAt = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const pause = () => {
    if (timer === undefined) return;
    clearTimeout(timer);
    timer = undefined;
    left -= performance.now() - startedAt;
  };
  const stop = () => {
    pause();
    document.removeEventListener('visibilitychange', follow);
  };
  const follow = () => {
    pause();
    if (document.visibilityState === 'hidden') return;
    startedAt = performance.now();
    timer = setTimeout(() => {
      stop();
      callback();
    }, left);
  };

  document.addEventListener('visibilitychange', follow);
  follow();
  return stop;
}

/** Counts the milliseconds during which the window could be seen. */
export function createSeenClock(): () => number {
  let seenFor = 0;
  let seenSince: number | undefined;
  const follow = () => {
    const now = performance.now();
    if (seenSince !== undefined) seenFor += now - seenSince;
    seenSince = document.visibilityState === 'hidden' ? undefined : now;
  };
  document.addEventListener('visibilitychange', follow);
  follow();
  return () => {
    follow();
    return seenFor;
  };
}
