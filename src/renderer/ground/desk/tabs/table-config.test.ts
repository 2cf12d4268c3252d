import { expect, test } from 'vitest';
import { parseSorting, toColumnVisibility } from './table-config';

const byPrice = { id: 'price', desc: true };
const byTime = { id: 'time', desc: false };

test.each([
  ['nothing stored', undefined, [byTime]],
  ['sorting taken away', [], []],
  ['two columns', [byPrice, byTime], [byPrice]],
  ['malformed entries', [null, { id: 5, desc: true }, { id: 'x', desc: 'yes' }, byPrice], [byPrice]],
])('a table with %s is sorted as it should be', (_name, sorting, expected) => {
  expect(parseSorting({ sorting }, [byTime])).toEqual(expected);
});

test('a column that a table always shows cannot be hidden', () => {
  expect(toColumnVisibility(['a', 'b'], ['b', 'c'])).toEqual({ a: false, b: true, c: true });
});
