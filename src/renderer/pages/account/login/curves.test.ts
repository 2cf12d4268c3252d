import { expect, it } from 'vitest';
import { curvesOf, strokeAt } from './curves';

it('lets both fans start from one curve and spread apart', () => {
  expect(curvesOf(1)[0]).toEqual(curvesOf(-1)[0]);
  expect(curvesOf(1)[35]?.path).toMatch(/^M-205 -399C/);
  expect(curvesOf(-1)[35]?.path).toMatch(/^M-555 -399C/);
});

it('runs along each curve and back within a cycle', () => {
  expect([0, 0.5, 1].map((progress) => strokeAt(progress).offset)).toEqual([0, 1, 0]);
});
