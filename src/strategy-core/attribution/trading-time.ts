import {
  addDays,
  DAY_MS,
  dayCode,
  instantOf,
  type Moment,
  parseDay,
  startOfDay,
  type TimeInput,
  weekdayOf,
} from '@/shared-core/clock';

/** Holidays as "YYYYMMDD", however they were written. */
export function toHolidayKeys(holidays: readonly string[]): Set<string> {
  return new Set(holidays.map(normalizeHolidayKey));
}

function normalizeHolidayKey(holiday: string): string {
  const day = parseDay(holiday.trim());
  return day === null ? holiday : dayCode(day);
}

function isTradingDate(day: Moment, holidays: ReadonlySet<string>): boolean {
  const weekday = weekdayOf(day);
  return weekday !== 0 && weekday !== 6 && !holidays.has(dayCode(day));
}

/** Time that passed on trading dates, in days: nights count, weekends and holidays don't. */
export function getElapsedTradingDays(from: TimeInput, to: TimeInput, holidays: ReadonlySet<string>): number {
  const end = instantOf(to);
  let cursor = instantOf(from);
  let elapsed = 0;
  while (cursor < end) {
    const next = Math.min(addDays(startOfDay(cursor), 1), end);
    if (isTradingDate(cursor, holidays)) elapsed += next - cursor;
    cursor = next;
  }
  return elapsed / DAY_MS;
}
