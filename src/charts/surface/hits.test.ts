import { expect, test } from 'vitest';
import { distanceToSegment, isInsidePolygon } from './hits';

const at = (x: number, y: number) => ({ x, y });

test.each([
  ['beside it', at(5, 3), at(0, 0), at(10, 0), 3],
  ['beyond its end', at(13, 4), at(0, 0), at(10, 0), 5],
  ['from a segment without length', at(3, 4), at(0, 0), at(0, 0), 5],
])('distance to a segment: %s', (_name, point, start, end, distance) => {
  expect(distanceToSegment(point, start, end)).toBe(distance);
});

test('what lies in the notch of a polygon is outside', () => {
  const notched = [at(0, 0), at(10, 0), at(10, 10), at(5, 2), at(0, 10)];
  expect(isInsidePolygon(at(1, 5), notched)).toBe(true);
  expect(isInsidePolygon(at(5, 5), notched)).toBe(false);
  expect(isInsidePolygon(at(5, 5), [])).toBe(false);
});
