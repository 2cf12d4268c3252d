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

/** Calendars know the days of the system's zone; ours have none. */
export const parseDay = (day: string): Date => new Date(`${day}T00:00:00`);

const pad = (value: number) => String(value).padStart(2, '0');

export const formatDay = (date: Date): string =>
  `${date.getFullYear()}-${pad(date.getMonth() + 1)}-${pad(date.getDate())}`;
