import { expect, it } from 'vitest';
import { PointerTracker } from './pointer-tracker';

it('spans the first two pointers, whatever else is down', () => {
  const pointers = new PointerTracker();
  expect([pointers.span(), pointers.centroid()]).toEqual([0, undefined]);
  pointers.upsert(7, 0, 0, 1, 'touch');
  expect([pointers.span(), pointers.centroid()]).toEqual([0, { x: 0, y: 0 }]);
  pointers.upsert(3, 30, 40, 2, 'touch');
  pointers.upsert(5, 900, 900, 3, 'touch');
  pointers.upsert(7, 6, 8, 4, 'pen');
  expect([pointers.span(), pointers.centroid()]).toEqual([40, { x: 18, y: 24 }]);
  expect(pointers.primary()).toEqual({ id: 7, x: 6, y: 8, t: 4, pointerType: 'touch' });
  pointers.remove(7);
  expect(pointers.list().map(({ id }) => id)).toEqual([3, 5]);
});
