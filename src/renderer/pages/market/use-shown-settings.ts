import { useShallow } from 'zustand/react/shallow';
import { usePinnedProduct } from '../../shared/market-parts/filters/use-pinned-product';
import { createDefaultMarketMetricFilters } from './filters/metric-filters';
import { useMarketSettings } from './settings';

const NO_METRIC_FILTERS = createDefaultMarketMetricFilters();

/** What is in force on the page: beside a product that was picked in the watchlist the stored filters wait. */
export function useShownSettings() {
  const stored = useMarketSettings(useShallow((settings) => settings));
  const { pinned, unpin, instead, settings } = usePinnedProduct(stored);
  const shown: typeof stored = !pinned
    ? settings
    : {
        ...settings,
        nameFilters: null,
        showOverseas: true,
        metricFilters: NO_METRIC_FILTERS,
        setShowOverseas: instead(stored.setShowOverseas),
        setMetricFilters: instead(stored.setMetricFilters),
      };
  return { pinned, unpin, settings: shown };
}

export type ShownSettings = ReturnType<typeof useShownSettings>;
