import type { LoginRefusal } from '@/ctp-trading/vocabulary/login-refusals';

const FIRST_PAUSE_MS = 5_000;
const LONGEST_PAUSE_MS = 60_000;
/** Of a refusal that may pass or not. */
const MOST_TRIES = 3;

/** How long automatic logins go on: for ever at a front that is busy, not at one that does not want them. */
export class ReloginPatience {
  #pauseMs = FIRST_PAUSE_MS;
  #refusals = 0;

  /** The time until the next try; undefined when there shall be none. */
  takeRefusal(refusal: LoginRefusal): number | undefined {
    this.#refusals += 1;
    const mayPass = refusal === 'not-yet' || (refusal === 'other' && this.#refusals < MOST_TRIES);
    if (!mayPass) return undefined;
    const pauseMs = this.#pauseMs;
    this.#pauseMs = Math.min(pauseMs * 2, LONGEST_PAUSE_MS);
    return pauseMs;
  }

  reset(): void {
    this.#pauseMs = FIRST_PAUSE_MS;
    this.#refusals = 0;
  }
}
