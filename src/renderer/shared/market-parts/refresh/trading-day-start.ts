import { HOUR_MS, MINUTE_MS, type Moment, SECOND_MS, startOfDay } from '@/shared-core/clock';
import { everySecond } from '../../../ground/window/second-hand';

/** Products begin their trading day with the night session, or in the morning where they have none. */
const FIRST_SESSIONS = [9 * HOUR_MS, 9 * HOUR_MS + 30 * MINUTE_MS, 21 * HOUR_MS];

/** Told once more a little later: the service's clock may be behind ours. */
const SECOND_CALL = 10 * SECOND_MS;

const CALLS = FIRST_SESSIONS.flatMap((open) => [open, open + SECOND_CALL]);

/** When the last call went out. */
export function lastTradingDayCall(now: Moment): number {
  const midnight = startOfDay(now);
  const [yesterdays = 0] = CALLS.slice(-1).map((call) => midnight - 24 * HOUR_MS + call);
  return Math.max(
    yesterdays,
    ...CALLS.map((call) => midnight + call).filter((call) => call <= now.valueOf()),
  );
}

/**
 * Calls whenever a trading day has begun for some of the products, also after the machine has slept over it. What
 * was loaded for a day (previous closes, main months, day lists) is then out of date.
 */
export function onTradingDayStart(listener: () => void): () => void {
  let last = lastTradingDayCall(Date.now());
  return everySecond(() => {
    const latest = lastTradingDayCall(Date.now());
    if (latest === last) return;
    last = latest;
    listener();
  });
}
