import { expect, it } from 'vitest';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { buildWarehouseReceiptRenderableData } from './receipt-products';
import { dropFormerDefault } from './settings';

const profile = (productUnd: string, sector: string, gui_order: number) =>
  [productUnd, { productUnd, sector, gui_order } as ProductProfile] as const;

it('lists the products with receipts in the order of all product lists', () => {
  const labels = { dataCategory: ['01-01'] };
  const data = {
    M: { ...labels, year2024: [1] },
    CU: { ...labels, year2026: [1], year2025: [1] },
    A: { ...labels, year2026: [1] },
    XX: labels,
    YY: { year2020: [1] },
  };
  const codes = (...profiles: ReturnType<typeof profile>[]) =>
    buildWarehouseReceiptRenderableData(data, new Map(profiles)).renderableEntries.map(([code]) => code);
  expect(codes()).toEqual(['A', 'CU', 'M']);
  expect(codes(profile('A', 'AG', 2), profile('M', 'AG', 1), profile('CU', 'MT', 9))).toEqual([
    'CU',
    'M',
    'A',
  ]);
  expect(buildWarehouseReceiptRenderableData(data).orderedYears).toEqual([2026, 2025, 2024]);
});

it.each([
  ['the latest ones of an earlier year', [2025, 2024, 2023], null],
  ['chosen ones', [2025, 2023], [2025, 2023]],
])('reads stored years: %s', (_name, selectedYears, kept) => {
  expect(dropFormerDefault({ selectedYears })).toEqual({ selectedYears: kept });
});
