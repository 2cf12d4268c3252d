import { expect, it } from 'vitest';
import {
  applySplitResize,
  type ColumnSizing,
  clampColumnSize,
  fitColumnSizingToWidth,
  fitWholeColumns,
  type SizedTable,
  type SplitResizeDrag,
  scaleToBaseSizing,
} from './column-sizing';

type Spec = {
  size?: number;
  minSize?: number;
  maxSize?: number;
  meta?: { tightSize: number };
  fixed?: true;
};

function tableOf(specs: Record<string, Spec>, sizing: ColumnSizing = {}): SizedTable {
  const columns = Object.entries(specs).map(([id, { fixed, ...columnDef }]) => ({
    id,
    columnDef,
    getCanResize: () => !fixed,
    getSize: () => clampColumnSize({ columnDef }, sizing[id] ?? columnDef.size ?? 150),
  }));
  return {
    getVisibleLeafColumns: () => columns,
    getColumn: (id) => columns.find((column) => column.id === id),
  };
}

const hundred = { size: 100 };
it.each<[string, Record<string, Spec>, number, ColumnSizing, ReturnType<typeof fitColumnSizingToWidth>]>([
  [
    'widens in proportion, to the hundredth',
    { a: hundred, b: hundred, c: hundred },
    301,
    {},
    { fitMode: true, sizing: { a: 100.33, b: 100.33, c: 100.33 } },
  ],
  [
    'leaves out what is fixed, stops at the maximum, keeps the widths of hidden columns',
    { a: { size: 100, maxSize: 110 }, b: { size: 200 }, c: { size: 50, fixed: true } },
    500,
    { gone: 70 },
    { fitMode: true, sizing: { a: 110, b: 300, gone: 70 } },
  ],
  ['half a pixel changes nothing', { a: hundred, b: hundred }, 199.6, {}, { fitMode: true }],
  ['never narrows', { a: hundred, b: hundred }, 150, {}, { fitMode: false }],
  ['has nothing to fit', { a: { size: 100, fixed: true } }, 500, {}, { fitMode: false }],
])('fitting: %s', (_name, specs, width, sizing, result) => {
  expect(fitColumnSizingToWidth(tableOf(specs), width, sizing)).toEqual(result);
});

it.each<[string, number, ColumnSizing, ReturnType<typeof fitWholeColumns>]>([
  ['fill the container, the others follow', 240, {}, { isTight: false, sizing: { a: 120, b: 120 } }],
  [
    'stand closer together where one more comes into view',
    280,
    {},
    { isTight: true, sizing: { a: 92.85, b: 92.85, c: 94.28 } },
  ],
  [
    'keep the width that the user gave them',
    285,
    { a: 130 },
    { isTight: false, sizing: { a: 161.08, b: 123.91 } },
  ],
])('whole columns of a wide table %s', (_name, width, sizing, result) => {
  const columns = { a: hundred, b: hundred, c: { size: 100, minSize: 93.42 }, d: hundred };
  expect(fitWholeColumns(tableOf(columns), width, sizing)).toEqual(result);
});

it.each([
  [260, { name: 76, price: 92, change: 92 }],
  [160, { name: 68, price: 92 }],
  [140, { name: 48, price: 92 }],
  [120, { name: 120 }],
])('in %d pixels names give way to figures', (width, expected) => {
  const specs = {
    name: { size: 100, minSize: 40, meta: { tightSize: 60 } },
    price: hundred,
    change: hundred,
  };
  expect(fitWholeColumns(tableOf(specs), width, {}).sizing).toEqual(expected);
});

const resize = (specs: Record<string, Spec>, id: string, width: number) => {
  const dragRef: { current: SplitResizeDrag | undefined } = { current: undefined };
  const info = { isResizingColumn: id, columnSizingStart: [] };
  return applySplitResize(tableOf(specs), info, {}, { [id]: width }, dragRef);
};

it.each<[string, Record<string, Spec>, string, number, ColumnSizing]>([
  ['stops with its neighbour', { a: hundred, b: { size: 80, minSize: 60 } }, 'a', 130, { a: 120, b: 60 }],
  ['trades with the left one at the end', { a: hundred, b: hundred }, 'b', 130, { a: 70, b: 130 }],
  ['has no neighbour', { a: hundred, b: { size: 100, fixed: true } }, 'a', 130, { a: 130 }],
])('resizing a fitted table: the column %s', (_name, specs, id, width, sizing) => {
  expect(resize(specs, id, width)).toEqual(sizing);
});

it('keeps widths that look the same in the same container and need no more room in a narrow one', () => {
  const specs = { a: { size: 100, minSize: 40 }, b: hundred, c: hundred };
  const shown = { a: 60, b: 340, c: 200 };
  const kept = scaleToBaseSizing(tableOf(specs, shown), shown, {});
  expect(kept).toEqual({ a: 40, b: 226.67, c: 133.33 });
  const again = fitColumnSizingToWidth(tableOf(specs), 600, {}, kept).sizing!;
  for (const [id, width] of Object.entries(shown)) expect(again[id]).toBeCloseTo(width, 1);
});
