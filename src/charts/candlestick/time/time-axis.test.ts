import { expect, test } from 'vitest';
import { formatDate, ZoneClock } from '@/charts/surface/zone-clock';
import { getTimeWeight, selectTimeTicks, TimeWeight } from './time-weight';

test.each([
  ['2026-01-01T00:01Z', '2025-12-31T23:59Z', TimeWeight.Year],
  ['2026-02-02T01:00Z', '2026-01-30T07:00Z', TimeWeight.Month],
  ['2026-03-03T00:01Z', '2026-03-02T23:59Z', TimeWeight.Day],
  ['2026-03-02T21:01Z', '2026-03-02T15:00Z', TimeWeight.Hour],
  ['2026-03-02T21:02Z', '2026-03-02T21:01Z', TimeWeight.Minute],
  ['2026-03-02T21:02Z', '2026-03-02T21:02Z', TimeWeight.Second],
])('%s after %s', (current, previous, weight) => {
  expect(getTimeWeight(Date.parse(current), Date.parse(previous))).toBe(weight);
});

test('heavier times are labelled first, and none comes too near to another', () => {
  const byWeight: number[][] = [[0], [], [1, 2, 3, 4, 6, 7, 8, 9, 11, 12, 13, 14, 15], [5, 16], [10], [], []];
  expect(selectTimeTicks(byWeight, 4)).toEqual({
    indexes: [1, 5, 10, 16],
    weights: [TimeWeight.Minute, TimeWeight.Hour, TimeWeight.Day, TimeWeight.Hour],
  });
  expect(selectTimeTicks(byWeight, 6).indexes).toEqual([1, 10, 16]);
});

test("clocks are read in the chart's zone, also in the week in which they change", () => {
  const template = 'YYYY-MM-DD HH:mm';
  const shanghai = new ZoneClock('Asia/Shanghai');
  expect(formatDate(shanghai, Date.parse('2026-03-02T16:30Z'), template)).toBe('2026-03-03 00:30');
  const berlin = new ZoneClock('Europe/Berlin');
  expect(formatDate(berlin, Date.parse('2026-03-29T00:59Z'), template)).toBe('2026-03-29 01:59');
  expect(formatDate(berlin, Date.parse('2026-03-29T01:00Z'), template)).toBe('2026-03-29 03:00');
});
