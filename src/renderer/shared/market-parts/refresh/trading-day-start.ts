import { HOUR_MS, MINUTE_MS, type Moment, SECOND_MS, startOfDay } from '@/shared-core/clock';
import { everySecond } from '../../../ground/window/second-hand';

/** Products begin their trading day with the night session, or in the morning where they have none. */
const FIRST_SESSIONS = [9 * HOUR_MS, 9 * HOUR_MS + 30 * MINUTE_MS, 21 * HOUR_MS];

/** The service's clock may be behind ours, and then it still has the day before. */
const FETCHES = [0, 10 * SECOND_MS, MINUTE_MS, 5 * MINUTE_MS];

const fetchTimes = FIRST_SESSIONS.flatMap((open) => FETCHES.map((wait) => open + wait));

/** The last of some times of the day. */
function lastOf(times: readonly number[], now: Moment): number {
  const midnight = startOfDay(now);
  const yesterdays = midnight - 24 * HOUR_MS + Math.max(...times);
  return Math.max(
    yesterdays,
    ...times.map((time) => midnight + time).filter((time) => time <= now.valueOf()),
  );
}

export const lastTradingDayStart = (now: Moment): number => lastOf(FIRST_SESSIONS, now);
export const lastTradingDayFetch = (now: Moment): number => lastOf(fetchTimes, now);

/** Also after the machine has slept over it. */
function callAtEach(findLast: (now: Moment) => number, listener: () => void): () => void {
  let last = findLast(Date.now());
  return everySecond(() => {
    const latest = findLast(Date.now());
    if (latest === last) return;
    last = latest;
    listener();
  });
}

/** Calls once whenever a trading day has begun for some of the products: for what ends with the day before. */
export const onTradingDayStart = (listener: () => void): (() => void) =>
  callAtEach(lastTradingDayStart, listener);

/**
 * Calls when what was loaded for a day (previous closes, main months, day lists) is out of date, and several times more
 * soon after: only fetch then.
 */
export const onTradingDayFetch = (listener: () => void): (() => void) =>
  callAtEach(lastTradingDayFetch, listener);
