/*
 * Checks the first, last and number of the past days listed, with each case changing only part of
 * a common request.
 */
import { expect, it } from 'vitest';
import { shanghaiTime } from '@/shared-core/clock';
import { listPastDates } from './past-dates';

const request = { yesterday: '', now: shanghaiTime(2026, 3, 16, 10), holidays: [], count: 3 };

it.each([
  ['on a Monday, from Thursday back', {}, '2026-03-12', '2026-03-10'],
  ['on a Sunday, too', { now: shanghaiTime(2026, 3, 15, 10) }, '2026-03-12', '2026-03-10'],
  ['without holidays', { holidays: ['20260313', '20260311'] }, '2026-03-10', '2026-03-06'],
  ['in the night session, when yesterday is today', { yesterday: '2026-03-16' }, '2026-03-13', '2026-03-11'],
])('lists past days %s', (_name, differences, newest, oldest) => {
  // With yesterday set to Monday the 16th, the days are 13, 12 and 11 March: the weekend is
  // skipped.
  const dates = listPastDates({ ...request, ...differences });
  expect([dates[0], dates.at(-1), dates.length]).toEqual([newest, oldest, 3]);
});
