import { DAY_MS, formatTime } from '@/shared-core/clock';

export interface DayRange {
  readonly from: string;
  readonly to: string;
}

const DAY = 'YYYY-MM-DD';

/** Calendar days on the exchanges' clock, the last one today. */
export const formatDateRangeDaysAgo = (count: number, now = Date.now()): DayRange => ({
  from: formatTime(now - (count - 1) * DAY_MS, DAY),
  to: formatTime(now, DAY),
});
