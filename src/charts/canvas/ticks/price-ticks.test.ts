/*
 * Pins down how a price axis comes by round marks: the span chosen for a least distance, an extent
 * widened to whole spans, and the marks laid out by such a span. The functions keep no state
 * between calls, so plain numbers are enough for each case.
 */
import { expect, test } from 'vitest';
import { buildPriceAxisMarks, snapPriceExtentToTickSpan } from './price-axis-marks';
import { selectPriceTickSpan } from './price-tick-span';

// The first case starts at 1000 and goes through 500, 200, 100 and 50 to 20; halved once more it
// would fall below 15.
test.each([
  [3100, 2900, 15, 0, 20],
  [3100, 2900, 15, 1, 20],
  [3.1, 2.9, 0.015, 100, 0.02],
  // Never finer than the price step.
  [3003, 3000, 0.2, 1, 1],
  [546.3, 546.1, 0.001, 50, 0.02],
  [0.4, 0.1, 0.03, 0, 0.05],
])('marks from %d down to %d, at least %d apart, with %d steps in a unit, lie %d apart', (...given) => {
  const [high, low, least, base, span] = given;
  expect(selectPriceTickSpan(high, low, least, base)).toBeCloseTo(span, 12);
});

// Neither 2 nor 5 divides 3, so the calculator's constructor throws before a span is sought.
test('a unit that falls apart into thirds has no round marks', () => {
  expect(() => selectPriceTickSpan(2, 1, 0.1, 3)).toThrow('Unexpected price tick base: 3');
});

// In the first case 3055 / 20 = 152.75 goes up to 153 spans and 147.25 down to 147. An extent
// without height comes back as it is.
test.each([
  [3055, 2945, 20, false, 3060, 2940],
  [3060, 2940, 20, false, 3060, 2940],
  [3.7, 0.3, 1, true, 4, 0],
  [3.7, -0.3, 1, false, 4, -1],
  [5, 5, 1, false, 5, 5],
])('%d to %d in spans of %d (from zero: %o) becomes %d to %d', (high, low, span, clampLowAtZero, ...to) => {
  const extent = snapPriceExtentToTickSpan(high, low, span, { clampLowAtZero });
  expect([extent.high, extent.low]).toEqual(to);
});

test('an axis has marks at round values, the top one included, none outside of the pane', () => {
  const marks = (high: number, low: number, base = 0) =>
    buildPriceAxisMarks({
      high,
      low,
      height: 200,
      markHeight: 30,
      base,
      valueToCoordinate: (value) => ((high - value) / (high - low)) * 200,
    });
  expect(marks(3060, 2940)).toEqual([
    { value: 3060, coordinate: 0 },
    { value: 3040, coordinate: expect.closeTo(33.3, 1) },
    { value: 3020, coordinate: expect.closeTo(66.7, 1) },
    { value: 3000, coordinate: 100 },
    { value: 2980, coordinate: expect.closeTo(133.3, 1) },
    { value: 2960, coordinate: expect.closeTo(166.7, 1) },
    { value: 2940, coordinate: 200 },
  ]);
  expect(marks(7, -7).map(({ value }) => value)).toEqual([5, 2.5, 0, -2.5, -5]);
  expect(marks(5, 5)).toEqual([]);
  expect(marks(19_024, 19_000, 0.2).map(({ value }) => value)).toEqual([
    19_020, 19_015, 19_010, 19_005, 19_000,
  ]);
  // The price step is 2 and the span 5, so 3025, 3015 and 3005 lie between steps and are left out.
  expect(marks(3031, 2999, 0.5).map(({ value }) => value)).toEqual([3030, 3020, 3010, 3000]);
});
