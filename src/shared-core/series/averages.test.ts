import { expect, test } from 'vitest';
import { exponentialAverage, macdColumns, relativeStrength, simpleAverage } from './averages';

const NONE = Number.NaN;

test('a simple average waits for its window, also after a gap', () => {
  expect([...simpleAverage([1, 2, 3, 6, NONE, 4, 6, 8], 3)]).toEqual([
    NONE,
    NONE,
    2,
    11 / 3,
    NONE,
    NONE,
    NONE,
    6,
  ]);
  expect([...simpleAverage([0.1, 0.7, 1e15, 3], 1)]).toEqual([0.1, 0.7, 1e15, 3]);
  expect([...simpleAverage([1, 2], 3)]).toEqual([NONE, NONE]);
});

test('an exponential average begins with its first value, and again after a gap', () => {
  expect([...exponentialAverage([NONE, 2, 4, 6, NONE, 8, 10], 3)]).toEqual([NONE, 2, 3, 4.5, NONE, 8, 9]);
});

test('MACD stands at 0 on the first bar and its bars show twice the distance', () => {
  const { dif, dea, macd } = macdColumns([100, 110, 121], 2, 5, 3);
  expect([dif[0], dea[0], macd[0]]).toEqual([0, 0, 0]);
  // Fast: 100, 106.667, 116.222; slow: 100, 103.333, 109.222.
  expect([...dif].map((value) => value.toFixed(3))).toEqual(['0.000', '3.333', '7.000']);
  expect([...dea].map((value) => value.toFixed(3))).toEqual(['0.000', '1.667', '4.333']);
  expect(macd[2]).toBeCloseTo(2 * (7 - 4.3333333), 5);
});

test('relative strength is seeded with plain means and smoothed from there', () => {
  const strengths = relativeStrength([10, 12, 11, 14, 14], 3).strength;
  expect([...strengths.subarray(0, 3)]).toEqual([NONE, NONE, NONE]);
  // Gains 2 and 3, a loss of 1.
  expect(strengths[3]).toBeCloseTo(100 - 100 / (1 + 5), 9);
  expect(strengths[4]).toBeCloseTo(100 - 100 / (1 + 5), 9);
  expect([...relativeStrength([5, 5, 5], 2).strength]).toEqual([NONE, NONE, 100]);
  expect([...relativeStrength([5, 6], 2).strength]).toEqual([NONE, NONE]);
});

test('a calculation goes on from a changed place as if it had begun anew', () => {
  const before = Array.from({ length: 50 }, (_, i) => 100 + ((i * 7) % 11));
  const now = before.with(49, 90);
  const rounded = (columns: object) =>
    Object.values(columns).map((column: Float64Array) => [...column].map((value) => value.toFixed(9)));
  expect(rounded([simpleAverage(now, 5, simpleAverage(before, 5), 49)])).toEqual(
    rounded([simpleAverage(now, 5)]),
  );
  expect(rounded(macdColumns(now, 3, 6, 4, macdColumns(before, 3, 6, 4), 49))).toEqual(
    rounded(macdColumns(now, 3, 6, 4)),
  );
  expect(rounded(relativeStrength(now, 6, relativeStrength(before, 6), 49))).toEqual(
    rounded(relativeStrength(now, 6)),
  );
});
