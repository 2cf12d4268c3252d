import { expect, test } from 'vitest';
import { SettledWidth } from './settled-width';
import { decimalsOf, levelStep, niceStep, tickValues } from './tick-step';
import { logarithmToValue, valueToLogarithm } from './y-axis-types';

test('an axis widens at once and narrows late', () => {
  const width = new SettledWidth();
  const steps: [number, number, number][] = [
    [61, 0, 64],
    [57, 399, 64],
    [64, 400, 64],
    [57, 799, 64],
    [57, 800, 60],
    [65, 801, 68],
    [0, 802, 0],
  ];
  for (const [measured, now, settled] of steps) expect(width.settle(measured, now)).toBe(settled);
});

test.each([
  [12.5, 10],
  [0.3, 0.2],
  [0.0008, 0.001],
  [4, 5],
  [0, 0],
  [Number.NaN, 0],
])('a step near %d is %d', (raw, step) => {
  expect(niceStep(raw)).toBe(step);
});

test.each([
  [400, 10],
  [100, 50],
  [249, 20],
  [30, 100],
  [0, 10],
])('on an axis %d pixels high levels from 0 to 100 stand %d apart', (height, step) => {
  expect(levelStep(100, height, 24)).toBe(step);
});

test('levels are whole multiples of the step, written exactly', () => {
  expect(tickValues(-0.25, 0.45, 0.2)).toEqual(['-0.2', '0.0', '0.2', '0.4']);
  expect(tickValues(3390, 3412, 5)).toEqual(['3390', '3395', '3400', '3405', '3410']);
  expect(tickValues(1e20, 1e20 + 1, 0.1)).toEqual([]);
  expect(decimalsOf(1e-7)).toBe(7);
});

test('logarithms of spreads keep their sign', () => {
  expect([99, -9, 0].map(valueToLogarithm)).toEqual([2, -1, 0]);
  expect([2, -1, 0].map(logarithmToValue)).toEqual([99, -9, 0]);
});
