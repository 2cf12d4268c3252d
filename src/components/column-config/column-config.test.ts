import { expect, it } from 'vitest';
import { createColumnConfigHelpers } from './column-config';

const fixed = createColumnConfigHelpers({
  defaultOrder: ['L', 'a', 'b', 'c', 'd', 'R'],
  defaultHiddenColumnIds: ['b', 'gone'],
  fixedLeftId: 'L',
  fixedRightId: 'R',
});
const free = createColumnConfigHelpers({ defaultOrder: ['a', 'b', 'c'] });

it.each<[unknown, string]>([
  [undefined, 'LabcdR'],
  ['abc', 'LabcdR'],
  [['c', 'a', 'x', 7], 'LcdabR'],
  [['R', 'd', 'L', 'd', 'c', 'b', 'a'], 'LdcbaR'],
  [['d'], 'LabcdR'],
])('repairs the stored order %j', (columnOrder, order) => {
  expect(fixed.getColumnOrder({ columnOrder }).join('')).toBe(order);
});

it('hides by default only what was never decided', () => {
  expect(fixed.getHiddenColumnIds({})).toEqual(['b']);
  expect(fixed.getHiddenColumnIds({ hiddenColumnIds: [] })).toEqual([]);
  expect(fixed.getHiddenColumnIds({ hiddenColumnIds: ['c', 'L', 'x', null, 'a'] })).toEqual(['c', 'a']);
  expect(free.getHiddenColumnIds({ hiddenColumnIds: 'a' })).toEqual([]);
});

it('takes only widths that a column can have', () => {
  const columnSizing = { a: 80, b: 0, c: -1, d: '90', x: 50, R: 60, L: Number.NaN };
  expect(fixed.getColumnSizing({ columnSizing })).toEqual({ a: 80 });
  expect(fixed.getColumnSizing({ columnSizing: [80] })).toEqual({});
});
