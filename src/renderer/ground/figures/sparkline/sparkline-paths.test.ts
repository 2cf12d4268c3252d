/*
 * Checks the path texts built for a box of 100 by 48, in which y grows downwards and 48 is the
 * bottom.
 */
import { expect, test } from 'vitest';
import { buildSparklinePaths } from './sparkline-paths';

const series = (values: (number | null)[]) => values.map((value, time) => ({ time, value }));

test.each([
  [[1, 2, 3], 'M0,48L50,24L100,0'],
  [[1, null, 3], 'M0,48L100,0'],
  [[7, 7], 'M0,48L100,48'],
  [[null, 5, null], 'M50,48'],
  [[null, null], undefined],
  [[5], undefined],
])('draws %j', (values, line) => {
  // The optional chaining turns the null for an undrawable series into the expected `undefined`.
  expect(buildSparklinePaths(series(values), 100, 48)?.line).toBe(line);
});

test('closes the area along the bottom', () => {
  expect(buildSparklinePaths(series([1, 3]), 100, 48)?.area).toBe('M0,48L0,48L100,0L100,48Z');
});
