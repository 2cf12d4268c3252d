/*
 * Checks the conversions between bar indexes and times in both directions, on a short list with a
 * gap in the middle. Whole indexes come first, then times looked up as whole indexes, then
 * fractional places, which must convert there and back to the same number. The month and year
 * cases use local dates, since the code under test counts those on the local calendar.
 */
import { describe, expect, test } from 'vitest';
import type { Bar, Period } from '../bar';
import {
  dataIndexToTimestamp,
  floatIndexToTimestamp,
  timestampToDataIndex,
  timestampToFloatIndex,
} from './time-index';

const at = (...timestamps: number[]): Bar[] =>
  timestamps.map((timestamp) => ({ timestamp, open: 1, high: 1, low: 1, close: 1 }));
const MINUTE = 60_000;
const minute: Period = { type: 'minute', span: 1 };
// A lunch break between the second and the third.
const bars = at(10 * MINUTE, 11 * MINUTE, 100 * MINUTE, 101 * MINUTE);

test.each([
  ['no bars', [], minute, 3, null],
  ['a bar has its own time', bars, minute, 2, 100 * MINUTE],
  ['the period goes on after the last', bars, minute, 5, 103 * MINUTE],
  ['and before the first', bars, minute, -2, 8 * MINUTE],
  ['nothing beyond without a period', bars, null, 5, null],
  [
    'a short month ends sooner',
    at(+new Date(2026, 0, 31)),
    { type: 'month', span: 1 } as const,
    1,
    +new Date(2026, 1, 28),
  ],
  [
    'a leap day has no birthday',
    at(+new Date(2024, 1, 29)),
    { type: 'year', span: 1 } as const,
    1,
    +new Date(2025, 2, 1),
  ],
])('time of an index: %s', (_name, list, period, index, time) => {
  expect(dataIndexToTimestamp(list, period, index)).toBe(time);
});

// Past the last bar 3.5 minutes floor to 3 steps, so 3 + 3 = 6; 2.5 minutes before the first floor
// to -3.
test.each([
  ['the nearest, within the break', 40 * MINUTE, 1],
  ['the earlier of two equally near', 10.5 * MINUTE, 0],
  ['by the period after the last', 104.5 * MINUTE, 6],
  ['and before the first', 7.5 * MINUTE, -3],
])('index of a time: %s', (_name, time, index) => {
  expect(timestampToDataIndex(bars, minute, time)).toBe(index);
});

describe('places between bars', () => {
  test.each([
    [0.5, 10.5 * MINUTE],
    [1.5, 55.5 * MINUTE],
    [4, 102 * MINUTE],
    [-1.5, 8.5 * MINUTE],
  ])('index %d', (index, time) => {
    expect(floatIndexToTimestamp(bars, minute, index)).toBe(time);
    expect(timestampToFloatIndex(bars, time)).toBe(index);
  });

  // One bar gives no distance to measure, so the period has to carry on. At 0.5 without a period
  // the answer is the time of bar 0, a real 0 and not null.
  test('a single bar goes on by the period, or not at all', () => {
    expect(floatIndexToTimestamp(at(0), minute, 2)).toBe(2 * MINUTE);
    expect(floatIndexToTimestamp(at(0), null, 0.5)).toBe(0);
    expect(floatIndexToTimestamp(at(0), null, 2)).toBeNull();
  });
});
