/*
 * Checks the arithmetic behind a date and time picker: picking a day, reading and building times,
 * listing entries and changing the year. Each input is a fixed instant read in one zone, so the
 * results don't depend on the system's zone. Results are compared as instants, labels or month
 * indexes, which count from 0.
 */
import { expect, it } from 'vitest';
import {
  buildTime,
  clampTime,
  formatTime,
  getTimeEntries,
  inZone,
  isMonthOutside,
  moveToYear,
  pickDay,
} from './zoned-time';

/**
 * The offset fixes the instant and the zone decides how its hours read: midnight here is 16:00 UTC
 * of the day before.
 */
const shanghai = (text: string) => inZone(new Date(`${text}+08:00`), 'Asia/Shanghai');
const day = shanghai('2026-03-05T00:00:00');

it.each([
  ['keeps the time of day', '09:05:00', {}, '09:05:00'],
  ['moves up to the earliest time', '09:00:00', { min: shanghai('2026-03-05T10:30:00') }, '10:30:00'],
  ['moves back to the latest time', '23:00:00', { max: shanghai('2026-03-05T15:00:00') }, '15:00:00'],
])('a picked day %s', (_name, time, bounds, result) => {
  // The time comes from a January date, so a result in March shows that nothing but its time of
  // day is copied.
  const picked = pickDay(day, shanghai(`2026-01-01T${time}`), bounds);
  expect(picked.getTime()).toBe(shanghai(`2026-03-05T${result}`).getTime());
});

it('reads hours within their half of the day on a 12-hour clock', () => {
  const afterMidnight = shanghai('2026-03-05T00:15:00');
  expect(formatTime(afterMidnight, true)).toBe('12:15:00 AM');
  // Hour 0 moves to the other half as 0 % 12 + 1 * 12 = 12, so 00:15 becomes 12:15.
  expect(formatTime(buildTime(afterMidnight, 'half', 1, true), false)).toBe('12:15:00');
  // On a 12-hour clock 12 counts as 0 within its half: 12 % 12 + 1 * 12 = 12, not 24.
  expect(formatTime(buildTime(shanghai('2026-03-05T13:00:00'), 'hour', 12, true), false)).toBe('12:00:00');
  const entries = getTimeEntries(afterMidnight, 'hour', true, {});
  expect(entries.map(({ label }) => label).join(' ')).toBe('12 01 02 03 04 05 06 07 08 09 10 11');
  expect(entries.find(({ isCurrent }) => isCurrent)?.label).toBe('12');
});

it('offers only times within the bounds and replaces a time outside by the bound', () => {
  const bounds = { min: shanghai('2026-03-05T09:30:30'), max: shanghai('2026-03-05T15:00:00') };
  const offered = (time: string, part: 'half' | 'hour' | 'minute' | 'second') =>
    getTimeEntries(shanghai(`2026-03-05T${time}`), part, false, bounds)
      .filter(({ disabled }) => !disabled)
      .map(({ label }) => label);
  expect(offered('14:30:00', 'hour')).toEqual(['09', '10', '11', '12', '13', '14', '15']);
  // Minute 00 starts exactly at the latest time and stays; minute 01 starts at 15:01, after it.
  expect(offered('15:00:00', 'minute')).toEqual(['00']);
  // Second 29 ends at 09:30:29.999, before the earliest time, so 30 is the first on offer.
  expect(offered('09:30:40', 'second')[0]).toBe('30');
  expect(offered('14:30:00', 'half')).toEqual(['AM', 'PM']);

  // Hour 15 is on offer, yet keeping the 30 minutes gives 15:30, which the clamp takes back to
  // 15:00.
  const chosen = clampTime(buildTime(shanghai('2026-03-05T14:30:00'), 'hour', 15), bounds);
  expect(chosen.getTime()).toBe(bounds.max.getTime());
});

it('stays within the bounds when the year changes', () => {
  const bounds = { min: shanghai('2020-06-15T00:00:00'), max: shanghai('2026-03-05T00:00:00') };
  // February 2020 lies before June 2020, so the earliest bound's month, index 5, takes its place.
  expect(moveToYear(shanghai('2022-02-28T00:00:00'), 2020, bounds).getMonth()).toBe(5);
  expect(moveToYear(shanghai('2022-08-31T00:00:00'), 2026, bounds).getMonth()).toBe(2);
  expect(isMonthOutside(2020, 5, bounds)).toBe(false);
  expect(isMonthOutside(2020, 4, bounds)).toBe(true);
});
