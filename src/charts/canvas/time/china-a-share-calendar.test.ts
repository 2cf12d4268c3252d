/*
 * Checks which dates a calendar holds open, and how instants map to trading time and back. Trading
 * time counts milliseconds of sessions only, so the tests compare differences and round trips, not
 * absolute values. Dates that can't be used must fail in the constructor.
 */
import { expect, test } from 'vitest';
import { HOUR_MS, shanghaiTime } from '@/shared-core/clock';
import { ChinaAShareCalendar } from './china-a-share-calendar';

/**
 * 2024-10-05 is a Saturday and 2024-10-09 a Wednesday, so listing them must not shift the count;
 * 2024-10-12 is a Saturday that the list opens.
 */
const calendar = new ChinaAShareCalendar({
  holidays: ['2024-10-01', '2024-10-05'],
  tradingDays: ['2024-10-12', '2024-10-09'],
});
const tradingTime = (...time: Parameters<typeof shanghaiTime>) =>
  calendar.timeToTradingTime(shanghaiTime(...time));

test.each([
  ['2024-09-30', true],
  ['2024-10-01', false],
  ['2024-10-05', false],
  ['2024-10-09', true],
  ['2024-10-12', true],
  ['2024-10-13', false],
])('%s is a trading day: %s', (date, isOpen) => {
  expect(calendar.isTradingDay(date)).toBe(isOpen);
});

test('trading time runs on over lunch, nights and holidays', () => {
  const start = tradingTime(2024, 9, 30, 9, 30)!;
  expect(tradingTime(2024, 9, 30, 13)).toBe(start + 2 * HOUR_MS);
  expect(tradingTime(2024, 10, 2, 9, 30)).toBe(start + 4 * HOUR_MS);
  // Three more weekdays, the weekend, and five weekdays.
  expect(tradingTime(2024, 10, 12, 9, 30)).toBe(start + 9 * 4 * HOUR_MS);
  // A session includes its first minute but not its end: 11:30 and 15:00 start no bar.
  for (const [hour, minute] of [
    [9, 29],
    [11, 30],
    [12, 0],
    [15, 0],
  ] as const) {
    expect(tradingTime(2024, 9, 30, hour, minute)).toBeUndefined();
  }
  expect(() => calendar.assertTradingTime(shanghaiTime(2024, 10, 1, 10))).toThrow('session-local bar starts');
});

test('and back again', () => {
  for (let at = 0; at < 400; at++) {
    // 27 days are no whole number of weeks, so the weekday moves on with each step; closed days
    // give undefined and are skipped below.
    const time = shanghaiTime(1995, 1, 2 + at * 27, at % 2 ? 9 : 14, 31 + (at % 28));
    const trading = calendar.timeToTradingTime(time);
    if (trading !== undefined) expect(calendar.tradingTimeToTime(trading)).toBe(time);
  }
  // Two hours after 9:30 the morning ends and the afternoon begins; the way back gives the
  // afternoon's start.
  expect(calendar.tradingTimeToTime(tradingTime(2024, 9, 30, 9, 30)! + 2 * HOUR_MS)).toBe(
    shanghaiTime(2024, 9, 30, 13),
  );
  expect(calendar.tradingTimeToTime(Number.NaN)).toBeUndefined();
});

test.each([
  [{ holidays: ['2024-2-9'] }, 'Invalid calendar date: 2024-2-9'],
  [{ holidays: ['2023-02-29'] }, 'Invalid calendar date: 2023-02-29'],
  [{ holidays: ['2024-10-01', '2024-10-01'] }, 'holidays contains a duplicate date: 2024-10-01'],
  [{ holidays: ['2024-10-01'], tradingDays: ['2024-10-01'] }, 'cannot be both closed and open: 2024-10-01'],
])('%o is refused', (options, message) => {
  expect(() => new ChinaAShareCalendar(options)).toThrow(message);
});
