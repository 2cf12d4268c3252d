import { expect, it } from 'vitest';
import { describeReceiptHistory, historyZoomStart } from './history-chart';

it.each([
  [365, 75],
  [90, 0],
  [0, 0],
])('opens %i days from %i percent on', (count, start) => expect(historyZoomStart(count)).toBe(start));

it('draws counts and changes, gaps left open', () => {
  const data = { category: ['2026-03-17', '2026-03-18'], value: ['12', 'NaN'], value2: [-3, ''] };
  expect(describeReceiptHistory(data)?.series.map((series) => series.data)).toEqual([
    [12, null],
    [-3, null],
  ]);
  expect(describeReceiptHistory({ ...data, value2: [] })).toBeNull();
});
