import { useCallback, useSyncExternalStore } from 'react';
import { isDisplayablePrice } from '@/shared-core/format/prices';
import type { KlineBar, KlineLoaderSnapshot, KlineSeries } from '../loader/kline-series';
import type { ValueSource } from './value-source';

/** The bar under the pointer. */
export type HoveredSource = ValueSource<KlineBar | null>;
/** Where the chart's last price stands. */
export type SnapshotSource = ValueSource<KlineLoaderSnapshot | null>;
type KlinePriceField = 'ask' | 'bid' | 'preClose' | 'last';

const usable = (price: number | undefined): number | undefined =>
  isDisplayablePrice(price) ? price : undefined;

/** None while the chart still shows another series. */
export function readKlineChartPriceValue(
  field: KlinePriceField,
  series: KlineSeries,
  source: Pick<SnapshotSource, 'getSnapshot'>,
): number | undefined {
  const snapshot = source.getSnapshot();
  if (snapshot?.input !== series) return undefined;
  const { quote, bar } = snapshot;
  if (field === 'ask') return usable(quote?.askPrice1);
  if (field === 'bid') return usable(quote?.bidPrice1);
  if (field === 'preClose') return usable(quote?.preClose) ?? 0;
  return usable(quote?.lastPrice) ?? usable(bar?.close);
}

/** The same, kept up to date for the element that shows it. */
export function useKlineChartPriceValue(
  field: KlinePriceField,
  series: KlineSeries,
  source: SnapshotSource,
): number | undefined {
  const read = useCallback(() => readKlineChartPriceValue(field, series, source), [field, series, source]);
  return useSyncExternalStore(source.subscribe, read);
}
