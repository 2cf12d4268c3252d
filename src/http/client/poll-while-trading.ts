import { isTradeTime } from '@/shared-core/calendar/trade-time';
import { MINUTE_MS } from '@/shared-core/clock';

/** Every session opens on the hour or half past. */
const OPENINGS = 30 * MINUTE_MS;

function timeToNextOpening(now: number): number {
  let opening = Math.ceil((now + 1) / OPENINGS) * OPENINGS;
  while (!isTradeTime(opening)) opening += OPENINGS;
  return opening - now;
}

/**
 * For a query's `refetchInterval`: it is asked again while the market trades and once after the close, rests,
 * and goes on at the next opening. A window that is hidden just then misses it: see `liveWhileTrading`.
 */
export const pollWhileTrading = (interval: number) => (query: { state: { dataUpdatedAt: number } }) => {
  const now = Date.now();
  return isTradeTime(now) || isTradeTime(query.state.dataUpdatedAt) ? interval : timeToNextOpening(now);
};

/** For a query whose answer is to be that of the present market, also after its window was hidden or cut off. */
export const liveWhileTrading = (interval: number) => ({
  refetchInterval: pollWhileTrading(interval),
  refetchOnReconnect: () => isTradeTime(),
  refetchOnWindowFocus: () => isTradeTime(),
});
