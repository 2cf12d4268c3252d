/*
 * Checks the pure functions behind the heat field on small hand-made months. Rows are grouped and
 * ordered first, then days are mapped to places, and sampleRow reads the values at those places.
 * The last test covers the choice of a month and the cap of the colours.
 */
import { expect, it } from 'vitest';
import type { TimeValuePoint } from '@/http/time-value/time-value-contract';
import { capOf, dayRange, dayTicks, fieldRows, logX, sampleRow, selectMonth } from './field-model';

/**
 * The symbol is the series without its last four characters, so 'CU2605' gives 'CU'; a test series
 * has to end in four digits.
 */
const point = (series: string, x: number | null, value: number | null, exchange = 'DCE'): TimeValuePoint => ({
  series,
  x,
  value,
  exchange,
  symbol: series.slice(0, -4),
  name: series,
});

it('lists products by exchange and code, their months by days left', () => {
  const rows = fieldRows([
    point('M2605', 40, 1),
    point('CU2605', 30, 1, 'SHFE'),
    point('M2603', null, 1),
    point('M2604', 9, 1),
    point('A2605', 40, 1),
  ]);
  expect(rows.map(({ points }) => points.map(({ series }) => series))).toEqual([
    ['CU2605'],
    ['A2605'],
    ['M2604', 'M2605', 'M2603'],
  ]);
});

it('spans the days of its months', () => {
  const range = dayRange([point('M2605', 40, 1)]);
  // 40 is already a multiple of 5, so it stays the lower edge; one month is enough for a span
  // above zero.
  expect(range).toEqual({ minDays: 40, maxDays: 40 * 1.035 });
  expect(dayTicks(range, 800)).toEqual([{ day: 40, x: 0 }]);
  const near = dayRange([point('M2605', 2, 1), point('M2609', 200, 1)]);
  // Day 1 stands too near to 0, and day 3 is measured from day 1.
  expect(dayTicks(near, 160).map(({ day }) => day)).not.toContain(1);
});

it('claims nothing around a month without a value, and fades out beyond the last one', () => {
  const months = [point('M2604', 10, 2), point('M2605', 30, null), point('M2609', 100, 4)];
  const range = { minDays: 0, maxDays: 300 };
  const at = (days: number, shift = 0) => logX(days, range) + shift;
  const [own, gap, last, fading, beyond] = sampleRow(
    months,
    [at(10, 0.01), at(20), at(100), at(100, 0.024), at(100, 0.04)],
    range,
  );
  expect([own, gap, last, beyond]).toEqual([
    { value: 2, opacity: 1 },
    undefined,
    { value: 4, opacity: 1 },
    undefined,
  ]);
  // Half-way through the fade: (0.024 - 0.013) / (0.035 - 0.013) = 0.5, and smooth(0.5) is 0.5.
  expect(fading!.opacity).toBeCloseTo(0.5, 6);
});

it('shows the month that ends first and has a value until the user picks one', () => {
  const points = [point('M2603', 1, null), point('M2609', 90, 3), point('M2605', 40, 2)];
  expect(selectMonth(points, undefined)?.series).toBe('M2605');
  expect(selectMonth(points, 'M2603')?.series).toBe('M2603');
  expect(selectMonth([], 'M2603')).toBeUndefined();
  // Of the values 2 and 3, index floor(0.95 * 2) = 1 is taken, which gives 3.
  expect([capOf(points, 'decay_1h_pct'), capOf(points, 'time_value_cny')]).toEqual([1, 3]);
});
