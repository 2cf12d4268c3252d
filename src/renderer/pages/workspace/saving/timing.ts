import { SECOND_MS } from '@/shared-core/clock';

/** Calls back once after a time; the result calls it off. */
export type Timer = (ms: number, run: () => void) => () => void;

export const windowTimer: Timer = (ms, run) => {
  const timer = setTimeout(run, ms);
  return () => clearTimeout(timer);
};

/** Waits until the work has ended, but no longer than that. */
export const atMost = (timer: Timer, ms: number, work: Promise<unknown>): Promise<void> =>
  new Promise((resolve) => {
    const cancel = timer(ms, resolve);
    void work.then(() => {
      cancel();
      resolve();
    });
  });

/** A change waits for others that follow it, but no longer than the second. */
export const SAVE_DELAY_MS = 500;
export const LONGEST_SAVE_DELAY_MS = 3 * SECOND_MS;

/** Another terminal's changes come in bursts, too. */
export const NOTICE_DELAY_MS = 500;

/** A first list that takes longer must not keep the user's orders and positions out of view. */
export const SLOW_LIST_MS = 2 * SECOND_MS;

/** How long whoever closes a window, or moves a tab, waits for the last saves. */
export const LAST_SAVE_LIMIT_MS = 3 * SECOND_MS;

/** The pause after so many failures in a row. */
export const retryPause = (failures: number): number => Math.min(2 ** failures, 30) * SECOND_MS;
