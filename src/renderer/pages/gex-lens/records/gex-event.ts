import type { GexEvent } from '@/http/gamma/gamma-contract';
import { sessionOf, tsTradingMin } from './trading-minute';

export const eventHm = (ts: string): string => ts.slice(0, 5);

export const eventSession = (ts: string): 'night' | 'day' => sessionOf(tsTradingMin(ts));

/** Events come anew with every refresh: their place in the list names none of them. */
export const eventIdentityKey = ({ kind, ts, level }: GexEvent): string => [kind, ts, level ?? ''].join('@');

/** The latest first; of one minute in the order given. */
export const sortEventsNewestFirst = (events: readonly GexEvent[]): GexEvent[] =>
  [...events].sort((one, other) => tsTradingMin(other.ts) - tsTradingMin(one.ts));
