import type { GexEvent } from '@/http/gamma/gamma-contract';
import { formatTime, MINUTE_MS, SECOND_MS } from '@/shared-core/clock';
import { eventIdentityKey } from '../records/gex-event';
import { tsTradingMin } from '../records/trading-minute';

/** When each event was first seen; 0 for those that were there before. */
export type Arrivals = ReadonlyMap<string, number>;

/** What is there when a list opens, or comes soon after, is no news. */
const WARM_UP_MS = 90 * SECOND_MS;
/** Minutes from an event to its arrival; a clock may be a little behind. */
const [EARLIEST, LATEST] = [-3, 10];
const FRESH_MS = MINUTE_MS;

/** The same map when there is no event that it hasn't got. What stands in it stays. */
export function stampEvents(
  arrivals: Arrivals,
  events: readonly GexEvent[],
  { now, openedAt, tradingMinute }: { now: number; openedAt: number; tradingMinute: number },
): Arrivals {
  const unseen = events.filter((event) => !arrivals.has(eventIdentityKey(event)));
  if (unseen.length === 0) return arrivals;
  const next = new Map(arrivals);
  for (const event of unseen) {
    const age = tradingMinute - tsTradingMin(event.ts);
    const isNews = now - openedAt >= WARM_UP_MS && age >= EARLIEST && age <= LATEST;
    next.set(eventIdentityKey(event), isNews ? now : 0);
  }
  return next;
}

export const isFreshArrival = (arrival: number, now: number): boolean =>
  arrival > 0 && now - arrival < FRESH_MS;

export function fmtArrival(arrival: number, now: number): string | null {
  if (arrival === 0) return null;
  const seconds = (now - arrival) / SECOND_MS;
  if (seconds < 90) return '刚刚确认';
  if (seconds < 3600) return `${Math.floor(seconds / 60)}分前确认`;
  return `${formatTime(arrival, 'HH:mm')}确认`;
}
