import { expect, it } from 'vitest';
import { moveBoundary, normalizeRatios } from './sidebar-sections';

it('divides a panel among its open parts, each of which keeps some of it', () => {
  const two = moveBoundary({}, ['a', 'b'], ['a', 'b'], -5);
  expect(two).toEqual({ a: 0.08, b: 0.92 });
  // A third one takes a quarter, the others keep their proportion.
  expect(normalizeRatios(two, ['a', 'b', 'c']).c).toBeCloseTo(0.25);
  expect(moveBoundary({}, ['a', 'b', 'c'], ['a', 'b'], -5).a).toBeCloseTo(0.06);
});
