import type { SessionConfig } from '@/shared-core/calendar/session-types';
import { collectTradingDays, findNearestTradingDay } from '@/shared-core/calendar/trading-days';
import { addDays, formatTime, type Moment, parseDay, startOfDay } from '@/shared-core/clock';

/** The futures exchanges keep the same holidays. */
const WEEKDAYS: SessionConfig = [{ sessions: [], days: [2, 3, 4, 5, 6] }];

interface Request {
  /** The day that the smiles call "yesterday", YYYY-MM-DD; from the evening on it is today's date. */
  yesterday: string;
  now: Moment;
  /** YYYYMMDD */
  holidays: readonly string[];
  count: number;
}

/** The trading days before "yesterday", whose smile is on the charts anyway. The newest comes first. */
export function listPastDates({ yesterday, now, holidays, count }: Request): string[] {
  const closed = new Set(holidays);
  const shown = parseDay(yesterday) ?? findNearestTradingDay(addDays(startOfDay(now), -1), WEEKDAYS, closed);
  return collectTradingDays(addDays(shown, -1), count, WEEKDAYS, closed)
    .reverse()
    .map((day) => formatTime(day, 'YYYY-MM-DD'));
}
