import { useMemo } from 'react';
import { compareChinese, compareNumericWithMissing } from '@/shared-core/products/product-order';
import { isUsablePrice } from '../../../shared/trading/quotes/usable-price';
import { type MarketField, type MarketRow, marketDataStore } from '../data/live-market';
import { useMarketPulse } from '../data/use-market-pulse';
import type { MarketSorting } from '../settings';

/** Sorted by what their cells show, which is newer than the rows. */
export const REALTIME_MARKET_FIELD_SET: ReadonlySet<string> = new Set<MarketField>([
  'price',
  'ctn',
  'atmv_current',
  'atmv_1dchg',
  'valphaT',
  'rv22',
  'carry',
  'skew_current',
  'atmv_percentile',
  'skew_percentile',
]);

export const isRealtimeSortField = (field: string | null | undefined): field is MarketField =>
  REALTIME_MARKET_FIELD_SET.has(field ?? '');

/** Products without a value stand last either way, equal ones in the order of the list. */
export function sortByRealtimeField(
  rows: readonly MarketRow[],
  field: MarketField,
  order: MarketSorting['order'],
): MarketRow[] {
  const { dataByProduct } = marketDataStore.getState();
  const liveValue = (row: MarketRow) => {
    const value = dataByProduct.get(row.product)?.[field] ?? row[field];
    // Its cell says that there is none.
    return field === 'price' && !isUsablePrice(Number(value)) ? null : value;
  };
  return rows.toSorted((a, b) => compareNumericWithMissing(liveValue(a), liveValue(b), order));
}

/** The rows as the table shows them. */
export function sortMarketRows(
  rows: readonly MarketRow[],
  sorting: MarketSorting | null,
): readonly MarketRow[] {
  if (!sorting) return rows;
  const { field, order } = sorting;
  if (isRealtimeSortField(field)) return sortByRealtimeField(rows, field, order);
  if (field === 'expiry_date') {
    return rows.toSorted((a, b) => compareNumericWithMissing(a.expiry_date_num, b.expiry_date_num, order));
  }
  const direction = order === 'descend' ? -1 : 1;
  return rows.toSorted(
    ({ product_alias: a }, { product_alias: b }) =>
      Number(!a) - Number(!b) || direction * compareChinese(a ?? '', b ?? ''),
  );
}

/** The same while the market moves: put right once a second at most. */
export function useSortedMarketRows(
  rows: readonly MarketRow[],
  sorting: MarketSorting | null,
): readonly MarketRow[] {
  const pulse = useMarketPulse(isRealtimeSortField(sorting?.field));
  // biome-ignore lint/correctness/useExhaustiveDependencies: the pulse says that the figures have changed
  return useMemo(() => sortMarketRows(rows, sorting), [rows, sorting, pulse]);
}
