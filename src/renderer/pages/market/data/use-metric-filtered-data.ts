import { useMemo, useRef } from 'react';
import { SECOND_MS } from '@/shared-core/clock';
import type { MarketMetricFilters } from '../filters/metric-fields';
import {
  filterByMarketMetricFilters,
  getActiveMarketMetricFieldKeys,
  type MetricFilterOptions,
} from '../filters/metric-filters';
import { type MarketRow, mapLiveMarketRows } from './live-market';
import { useMarketPulse } from './use-market-pulse';

interface Options extends MetricFilterOptions {
  metricFilters: MarketMetricFilters;
}

/** Rows come and go with the figures that their cells show, every few seconds at most. */
export function useMetricFilteredData(
  rows: readonly MarketRow[],
  { metricFilters, skipRemainingDays }: Options,
): readonly MarketRow[] {
  const isActive = getActiveMarketMetricFieldKeys(metricFilters, { skipRemainingDays }).length > 0;
  const pulse = useMarketPulse(isActive, 3 * SECOND_MS);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the pulse says that the figures have changed
  const passing = useMemo(() => {
    if (!isActive) return rows;
    const live = filterByMarketMetricFilters(mapLiveMarketRows(rows), metricFilters, { skipRemainingDays });
    const products = new Set(live.map(({ product }) => product));
    return rows.filter(({ product }) => products.has(product));
  }, [rows, metricFilters, skipRemainingDays, isActive, pulse]);

  // The table goes on with its list while the same products pass.
  const kept = useRef(passing);
  const isSame =
    kept.current.length === passing.length && passing.every((row, place) => row === kept.current[place]);
  if (!isSame) kept.current = passing;
  return kept.current;
}
