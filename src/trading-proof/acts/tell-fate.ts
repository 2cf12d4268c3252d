import type { RequestOutcome } from '@/ctp-trading/requests/request-outcome';

/** Fails as a trader reads it: refused, or of unknown fate. */
export function tellFate(outcome: RequestOutcome): void {
  if (outcome.status === 'unknown') throw new Error(`未知 ${outcome.reason}`);
  if (outcome.status === 'refused') throw new Error(outcome.reason);
}
