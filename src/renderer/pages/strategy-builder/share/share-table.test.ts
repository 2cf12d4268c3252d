import { expect, it } from 'vitest';
import { parseTime } from '@/shared-core/clock';
import type { TableRow } from '@/strategy-core/table/profit-table';
import { pickShareDateColumns, pickShareRows, relabelShareDateColumns } from './share-table';

const LABELS = ['price', 'percent'].map((key) => ({ key, label: key }));
const columnsAt = (...times: string[]) => [
  ...LABELS,
  ...times.map((time) => ({ key: String(parseTime(`2026-${time}:00`)), label: '?' })),
];

it.each([
  [10, 340, [0, 3, 6, 9]],
  [4, 280, [0, 2, 3]],
  [3, 100, [0, 2]],
  [5, 400, [0, 1, 2, 3, 4]],
])('of %i dates a card %i wide keeps %j', (count, width, kept) => {
  const dates = Array.from({ length: count }, (_, index) => ({ key: String(index), label: '' }));
  const picked = pickShareDateColumns([...LABELS, ...dates], width);
  expect(picked.map(({ key }) => key)).toEqual(['price', 'percent', ...kept.map(String)]);
});

it('names the first moment by its time, days by their date, and no two columns alike', () => {
  const read = (...times: string[]) => relabelShareDateColumns(columnsAt(...times)).map(({ label }) => label);
  expect(read('06-20 14:35', '06-21 09:00', '06-24 09:00')).toEqual([
    'price',
    'percent',
    '14:35',
    '06-21',
    '06-24',
  ]);
  expect(read('06-20 09:30', '06-20 13:30', '06-21 09:00').slice(2)).toEqual(['09:30', '13:30', '06-21']);
});

it('keeps the first, the last and the present price', () => {
  const rows = Array.from({ length: 11 }, (_, price) => ({ price, percent: 0, showLine: price === 4 }));
  expect(pickShareRows(rows as TableRow[], 5).map(({ price }) => price)).toEqual([0, 3, 4, 7, 10]);
});
