/*
 * Checks that labels 20 high, given by their middles, are spread within a height of 200 without
 * overlapping, and return in the order they came.
 */
import { expect, test } from 'vitest';
import { spreadLabels } from './spread-labels';

// Two on 100 part to 90 and 110. A price from 10 to 160 leaves 40 below, room for two.
test.each([
  ['far apart', [20, 100], undefined, [20, 100]],
  ['on one level', [100, 100], undefined, [90, 110]],
  ['in their order', [104, 100, 102], undefined, [122, 82, 102]],
  ['pushed on by the next pair', [100, 101, 130], undefined, [90.333, 110.333, 130.333]],
  ['at the edges', [10, 12, 199, 190], undefined, [10, 30, 190, 170]],
  ['beside the last price', [95, 105], { from: 90, to: 110 }, [80, 120]],
  ['under a last price at the top', [5, 30], { from: 0, to: 20 }, [30, 50]],
  ['over a last price at the bottom', [150, 195], { from: 180, to: 200 }, [150, 170]],
  ['without room for all', [95, 100, 105], { from: 10, to: 160 }, [170, 190, undefined]],
])('labels %s', (_, levels, fixed, expected) => {
  const placed = spreadLabels(levels, 20, 200, fixed);
  expect(placed.map((level) => level && Math.round(level * 1000) / 1000)).toEqual(expected);
});
