import type { TradingState, TradingStatePatch } from '@/ctp-trading/state/trading-state';
import type { TradingStore } from '@/ctp-trading/state/trading-store';

interface StateWait {
  /** The fields whose changes are worth another look. */
  readonly fields: readonly (keyof TradingStatePatch)[];
  readonly isReached: (state: TradingState) => boolean;
  readonly timeoutMs: number;
  /** Ends the wait early. */
  readonly signal: AbortSignal;
}

/** Whether the state got there in time. */
export function waitForState(store: TradingStore, wait: StateWait): Promise<boolean> {
  const { fields, isReached, timeoutMs, signal } = wait;
  if (isReached(store.getState())) return Promise.resolve(true);
  // A computer that was asleep has held the timer.
  const endsAt = Date.now() + timeoutMs;

  return new Promise((resolve) => {
    const end = (reached: boolean) => {
      clearTimeout(timer);
      unsubscribe();
      signal.removeEventListener('abort', giveUp);
      resolve(reached);
    };
    const giveUp = () => end(false);
    const timer = setTimeout(giveUp, timeoutMs);
    const unsubscribe = store.subscribe((state, patch) => {
      if (fields.some((field) => field in patch) && isReached(state)) end(Date.now() <= endsAt);
    });
    signal.addEventListener('abort', giveUp);
  });
}
