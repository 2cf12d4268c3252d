import { dayCode, type Moment, shanghaiTime, wallClock } from '@/shared-core/clock';

/** The month after that of `now` at the exchanges, as YYMM. */
export function nextMonthCode(now: Moment): string {
  const { year, month } = wallClock(now);
  return dayCode(shanghaiTime(year, month + 1, 1)).slice(2, 6);
}
