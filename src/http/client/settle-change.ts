import { isFateUnknown } from './api-error';

/** A change that can't be seen so long after its answer was lost has failed. */
const GIVEN_UP_AFTER_MS = 5_000;
const FIRST_PAUSE_MS = 1_000;
const LONGEST_PAUSE_MS = 30_000;

export interface ChangeOutcome<Result> {
  /** What the change has brought about, or nothing while it isn't there. As long as it fails nobody knows. */
  look: () => Promise<Result | undefined>;
  /** The answer was lost: until the end of it all nobody knows. */
  onUnknown?: () => void;
  /** Ends the looking when nobody is there any more to be told; the outcome then never comes. */
  signal: AbortSignal;
  /**
   * A refusal is looked into, too: the browser repeats a request by itself when its connection breaks, and what the
   * first one has done or used up is refused to the second.
   */
  mayBeRepeated?: boolean;
}

const pause = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/**
 * Sends a change and yields its result. A lost answer is no failure: then the service is asked what holds now, again and
 * again, until it shows the change or, some seconds later, still lacks it.
 */
export async function settleChange<Result>(
  send: () => Promise<Result>,
  { look, onUnknown, signal, mayBeRepeated = false }: ChangeOutcome<Result>,
): Promise<Result> {
  try {
    return await send();
  } catch (failure) {
    const isUnknown = isFateUnknown(failure);
    if (!isUnknown && !mayBeRepeated) throw failure;
    if (isUnknown) onUnknown?.();
    const lostAt = performance.now();
    for (let next = FIRST_PAUSE_MS; ; next = Math.min(2 * next, LONGEST_PAUSE_MS)) {
      const isLate = performance.now() - lostAt >= GIVEN_UP_AFTER_MS;
      let hasLooked = true;
      try {
        const seen = await look();
        if (seen !== undefined) return seen;
      } catch {
        hasLooked = false;
      }
      if (!isUnknown || (hasLooked && isLate)) throw failure;
      await pause(next);
      if (signal.aborted) return new Promise(() => {});
    }
  }
}
