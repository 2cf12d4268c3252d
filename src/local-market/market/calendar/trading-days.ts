import { addDays, dayCode, type Moment, shanghaiTime, startOfDay, weekdayOf } from '@/shared-core/clock';
import { FIRST_YEAR, HOLIDAY_SET, LAST_YEAR } from './holidays';

/** Trading days are counted from the first one that the market knows; most quantities are lists by that number. */
export type DayNumber = number;

const dates: number[] = [];
const codes: string[] = [];
const numbers = new Map<string, DayNumber>();
/** For every calendar day the number of the first trading day from it on. */
const nextNumbers: DayNumber[] = [];

const firstDate = shanghaiTime(FIRST_YEAR, 1, 1);

for (let date = firstDate; date < shanghaiTime(LAST_YEAR + 1, 1, 1); date = addDays(date, 1)) {
  nextNumbers.push(dates.length);
  const weekday = weekdayOf(date);
  const code = dayCode(date);
  if (weekday === 0 || weekday === 6 || HOLIDAY_SET.has(code)) continue;
  numbers.set(code, dates.length);
  dates.push(date);
  codes.push(code);
}

export const DAY_COUNT = dates.length;

function assertKnown(day: DayNumber): void {
  if (!(day >= 0 && day < DAY_COUNT)) throw new RangeError(`No trading day ${day} in the market's calendar`);
}

/** Midnight of a trading day. */
export function dateOfDay(day: DayNumber): number {
  assertKnown(day);
  return dates[day]!;
}

/** A trading day as "YYYYMMDD". */
export function codeOfDay(day: DayNumber): string {
  assertKnown(day);
  return codes[day]!;
}

export function dayOfCode(code: string): DayNumber | undefined {
  return numbers.get(code.replaceAll('-', ''));
}

/** The first trading day on or after a date. */
export function dayOnOrAfter(date: Moment): DayNumber {
  const index = Math.round((startOfDay(date) - firstDate) / 86_400_000);
  return nextNumbers[Math.max(0, index)] ?? DAY_COUNT;
}

/** The n-th trading day (from 1) of a month. */
export function tradingDayOfMonth(year: number, month: number, n: number): DayNumber {
  return dayOnOrAfter(shanghaiTime(year, month, 1)) + n - 1;
}

/** The n-th given weekday (0 = Sunday) of a month, or the trading day after it when that is a holiday. */
export function weekdayOfMonth(year: number, month: number, weekday: number, n: number): DayNumber {
  const first = shanghaiTime(year, month, 1);
  const offset = (weekday - weekdayOf(first) + 7) % 7;
  return dayOnOrAfter(addDays(first, offset + 7 * (n - 1)));
}
