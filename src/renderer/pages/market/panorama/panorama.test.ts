import { expect, it } from 'vitest';
import { invSymlog, median, symlog } from '../../../shared/market-parts/quadrant/symmetric-log';
import { collectDomain, toPoints } from './points';
import { describeMarketReading } from './quadrants';

const pointsAt = (...changes: number[]) =>
  toPoints(changes.map((change, index) => ({ product: String(index), ctn: change / 100, atmv_1dchg: 0 })));

it.each([
  [[0.1], 0.5, 0.1],
  [[0.2, -0.4, 3, 0], 6, 0.1],
  [[2, 40], 80, 10],
  [[0], 1, 1],
  [[], 1, 1],
])('spans changes of %j', (changes, half, threshold) => {
  const { xMin, xMax, xL } = collectDomain(pointsAt(...changes));
  expect([xMin, xMax, xL]).toEqual([-half, half, threshold]);
});

it('keeps sign and value on its scale', () => {
  expect(invSymlog(1, 1)).toBe(9);
  expect(invSymlog(-1, 1)).toBe(-9);
  for (const value of [-40, -0.3, 0, 0.01, 7]) expect(invSymlog(symlog(value, 0.1), 0.1)).toBeCloseTo(value);
  expect(median([40, 2])).toBe(21);
});

it.each([
  [1.5, -0.8, '涨势中波动回落'],
  [0, 0, '波动预期抬升'],
  [-1, 0, '避险需求升温'],
  [-1, -0.1, '跌势中波动回落'],
])('reads a price change of %f with a volatility change of %f', (x, y, reading) => {
  expect(describeMarketReading(x, y)).toBe(reading);
});
