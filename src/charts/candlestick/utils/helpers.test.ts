import { expect, test } from 'vitest';
import { formatValue } from './format-value';
import { getLinearYFromCoordinates } from './linear';
import { merge } from './merge';

test.each([
  ['bars[0].upColor', 'red'],
  ['bars[1].upColor', 'none'],
  ['size', 0],
  ['constructor.name', 'none'],
])('the field %s is %s', (path, value) => {
  expect(formatValue({ bars: [{ upColor: 'red' }], size: 0 }, path, 'none')).toBe(value);
});

test('a line goes on beyond its two points', () => {
  expect(getLinearYFromCoordinates({ x: 0, y: 1 }, { x: 2, y: 5 }, { x: 10, y: 0 })).toBe(21);
  expect(getLinearYFromCoordinates({ x: 2, y: 1 }, { x: 2, y: 5 }, { x: 2, y: 7 })).toBe(7);
});

test('a partial tree changes what it names, lists by their places', () => {
  const format = () => '';
  const target = {
    lines: [
      { color: 'a', size: 1 },
      { color: 'b', size: 1 },
    ],
    text: { size: 12 },
    area: ['x'],
  };
  merge(target, { lines: [{ color: 'c' }], text: { size: undefined, format }, area: 'transparent' });
  expect(target).toEqual({
    lines: [
      { color: 'c', size: 1 },
      { color: 'b', size: 1 },
    ],
    text: { size: 12, format },
    area: 'transparent',
  });
});
