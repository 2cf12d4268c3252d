import { useShallow } from 'zustand/react/shallow';
import { usePinnedProduct } from '../../shared/market-parts/filters/use-pinned-product';
import { MARKET_METRIC_FIELD_KEYS, type MarketMetricFilters } from './filters/metric-fields';
import { createDefaultMarketMetricFilters } from './filters/metric-filters';
import { useMarketSettings } from './settings';

const NO_METRIC_FILTERS = createDefaultMarketMetricFilters();

/** What is in force on the page: beside a product that was picked in the watchlist the stored filters wait. */
export function useShownSettings() {
  const stored = useMarketSettings(useShallow((settings) => settings));
  const { pinned, unpin, instead, settings } = usePinnedProduct(stored);
  /** Beside a picked product the controls begin without ranges: what is set there joins those that wait. */
  const joinMetricFilters = (chosen: MarketMetricFilters) => {
    const touched = MARKET_METRIC_FIELD_KEYS.filter((field) => chosen[field] !== NO_METRIC_FILTERS[field]);
    const ranges = touched.map((field) => [field, chosen[field]]);
    stored.setMetricFilters({ ...stored.metricFilters, ...Object.fromEntries(ranges) });
  };
  const shown: typeof stored = !pinned
    ? settings
    : {
        ...settings,
        nameFilters: null,
        showOverseas: true,
        metricFilters: NO_METRIC_FILTERS,
        setShowOverseas: instead(stored.setShowOverseas),
        setMetricFilters: instead(joinMetricFilters),
      };
  return { pinned, unpin, settings: shown };
}

export type ShownSettings = ReturnType<typeof useShownSettings>;
