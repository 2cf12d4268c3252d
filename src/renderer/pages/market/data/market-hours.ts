import { isTradeTime } from '@/shared-core/calendar/trade-time';
import { MINUTE_MS, SECOND_MS } from '@/shared-core/clock';
import { everySecond } from '../../../ground/window/second-hand';
import { lastMarketRecordAt } from './live-market';

/** The service needs a moment for the last figures of a session. */
const DELAY = 10 * SECOND_MS;

const quarterOf = (now: number) => Math.floor((now - DELAY) / (15 * MINUTE_MS));

/**
 * Every session of every exchange begins and ends on a quarter of an hour. Whoever asks anew then has the last
 * figures before a break and the first ones after it, also when the machine has slept over them.
 */
export function onQuarterHour(listener: () => void): () => void {
  let last = quarterOf(Date.now());
  return everySecond(() => {
    const quarter = quarterOf(Date.now());
    if (quarter === last) return;
    last = quarter;
    listener();
  });
}

const SILENCE = 30 * SECOND_MS;

/** Calls every half minute in which a market that should be open sends nothing. */
export function onMarketSilence(listener: () => void): () => void {
  let called = Date.now();
  return everySecond(() => {
    const now = Date.now();
    if (!isTradeTime(now) || now - Math.max(called, lastMarketRecordAt()) < SILENCE) return;
    called = now;
    listener();
  });
}
