/*
 * Numbers the trading days of a market. Dates become day counts, and tradingDaysBefore corrects
 * the plain number of weekdays by two sorted lists; isTradingDay and findTradingDay are both built
 * on that one count. It grows by 0 or 1 a day, which makes the search back from a number to a day
 * possible.
 */
import { DAY_MS } from '@/shared-core/clock';

/** Days are counted from 1970-01-01, a Thursday. */
const THURSDAY = 4;
const FURTHEST_DAY = 100_000_001;

/**
 * The second modulo is for days before 1970: day -5 gives -1, then 6, a Saturday.
 */
const weekdayOfDay = (day: number) => (((day + THURSDAY) % 7) + 7) % 7;
/**
 * Sunday is 0 and Saturday 6, the two that 6 divides.
 */
const isWeekday = (day: number) => weekdayOfDay(day) % 6 !== 0;

/** Between day 0 and the day; negative before it. */
function weekdaysBefore(day: number): number {
  // Seven days in a row hold five weekdays, so at most six days are left to walk. For day -1 that
  // is -5 + 4 = -1.
  const weeks = Math.floor(day / 7);
  let count = 5 * weeks;
  for (let at = weeks * 7; at < day; at++) count += Number(isWeekday(at));
  return count;
}

/** "2024-02-29" as a count of days. */
export function parseLocalDate(value: string, label = 'calendar'): number {
  const time = /^\d{4}-\d{2}-\d{2}$/.test(value) ? Date.parse(value) : Number.NaN;
  // 2023-02-30 would otherwise be the second of March.
  if (Number.isNaN(time) || formatDay(time / DAY_MS) !== value) {
    throw new RangeError(`Invalid ${label} date: ${value}`);
  }
  return time / DAY_MS;
}

const formatDay = (day: number) => new Date(day * DAY_MS).toISOString().slice(0, 10);

function parseDateList(values: readonly string[], name: string, label: string): number[] {
  // Sorted, so that equal dates are neighbours and countBefore can halve the list.
  const days = values.map((value) => parseLocalDate(value)).sort((a, b) => a - b);
  const twice = days.find((day, at) => day === days[at - 1]);
  if (twice === undefined) return days;
  throw new RangeError(`${label} ${name} contains a duplicate date: ${formatDay(twice)}`);
}

function countBefore(sorted: readonly number[], day: number): number {
  let [low, high] = [0, sorted.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    if (sorted[middle]! < day) low = middle + 1;
    else high = middle;
  }
  return low;
}

/** Counts trading days: weekdays without the holidays, and the weekends on which a market opens. */
export class TradingDayTable {
  readonly #closedWeekdays: readonly number[];
  readonly #openWeekends: readonly number[];

  constructor(holidays: readonly string[], tradingDays: readonly string[], label: string) {
    const closed = parseDateList(holidays, 'holidays', label);
    const open = parseDateList(tradingDays, 'tradingDays', label);
    const both = closed.find((day) => open.includes(day));
    if (both !== undefined) {
      throw new RangeError(`${label} date cannot be both closed and open: ${formatDay(both)}`);
    }
    // A holiday on a weekend is dropped: weekdaysBefore doesn't count that day, so subtracting it
    // would lose another one.
    this.#closedWeekdays = closed.filter(isWeekday);
    this.#openWeekends = open.filter((day) => !isWeekday(day));
  }

  isTradingDay(day: number): boolean {
    return this.tradingDaysBefore(day + 1) > this.tradingDaysBefore(day);
  }

  tradingDaysBefore(day: number): number {
    return (
      weekdaysBefore(day) - countBefore(this.#closedWeekdays, day) + countBefore(this.#openWeekends, day)
    );
  }

  /** The trading day that has so many before it. */
  findTradingDay(index: number): number {
    let [low, high] = [-FURTHEST_DAY, FURTHEST_DAY];
    while (low < high) {
      const middle = low + Math.floor((high - low) / 2);
      // Without lists, index 2 gives day 4, a Monday: days 0 and 1 come before it and the weekend
      // adds nothing.
      if (this.tradingDaysBefore(middle + 1) > index) high = middle;
      else low = middle + 1;
    }
    return low;
  }
}
