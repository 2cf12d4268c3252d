import { createStore } from 'zustand/vanilla';
import { CACHE_KEYS, CACHE_TTL } from '@/http/market/cache-lifetimes';
import {
  DEFAULT_MARKET_FILTER_STATE,
  EMPTY_NAME_CALENDAR,
  type MarketFilterState,
  type MarketFilterTab,
  type NameCalendarState,
  setMarketCalendar,
  setMarketFilterActiveTab,
  setMarketFilterExchange,
  setMarketFilterSector,
  setMarketFilterWatchlistProduct,
  setMarketNameFilters,
  withClearedNameCalendar,
} from '../../shared/market-parts/filters/market-filter';
import {
  EMPTY_MARKET_METRIC_RANGE,
  type MarketMetricField,
  type MarketMetricFilters,
} from './filters/metric-fields';
import { createDefaultMarketMetricFilters } from './filters/metric-filters';
import type { CacheManager } from './table/cache-manager';

interface PageState extends MarketFilterState, NameCalendarState {
  metricFilters: MarketMetricFilters;
}

interface FiltersState extends PageState {
  showOverseas: boolean;
  nightTradingOnly: boolean;
}

const PAGE_STATE_KEY = CACHE_KEYS.UI.FILTER.MARKET_PAGE_STATE('market');

/** Filters that are kept for a week after their last change, for views that share them with no page. */
export function createMarketFiltersStore(cache: Pick<CacheManager, 'get' | 'set'>) {
  const stored = cache.get(PAGE_STATE_KEY) as Partial<PageState> | null;
  const store = createStore<FiltersState>(() => ({
    ...DEFAULT_MARKET_FILTER_STATE,
    ...EMPTY_NAME_CALENDAR,
    ...stored,
    metricFilters: { ...createDefaultMarketMetricFilters(), ...stored?.metricFilters },
    showOverseas: cache.get(CACHE_KEYS.UI.FILTER.SHOW_OVERSEAS) !== false,
    nightTradingOnly: cache.get(CACHE_KEYS.UI.FILTER.NIGHT_TRADING) === true,
  }));

  function change(next: (state: FiltersState) => Partial<FiltersState>): void {
    store.setState(next);
    const { showOverseas, nightTradingOnly, ...page } = store.getState();
    cache.set(PAGE_STATE_KEY, page, CACHE_TTL.STATIC);
  }
  /** Another choice of products leaves their names and days behind. */
  const choose = (next: (state: FiltersState) => FiltersState) =>
    change((state) => withClearedNameCalendar(next(state)));
  const setMetricFilters = (metricFilters: MarketMetricFilters) => change(() => ({ metricFilters }));

  return Object.assign(store, {
    setShowOverseas(showOverseas: boolean) {
      store.setState({ showOverseas });
      cache.set(CACHE_KEYS.UI.FILTER.SHOW_OVERSEAS, showOverseas, CACHE_TTL.STATIC);
    },
    setNightTradingOnly(nightTradingOnly: boolean) {
      store.setState({ nightTradingOnly });
      cache.set(CACHE_KEYS.UI.FILTER.NIGHT_TRADING, nightTradingOnly, CACHE_TTL.STATIC);
    },
    setMetricFilters,
    clearMetricFilterField: (field: MarketMetricField) =>
      setMetricFilters({ ...store.getState().metricFilters, [field]: { ...EMPTY_MARKET_METRIC_RANGE } }),
    resetMetricFilters: () => setMetricFilters(createDefaultMarketMetricFilters()),
    setActiveTab: (tab: MarketFilterTab) => choose((state) => setMarketFilterActiveTab(state, tab)),
    setSelectedSector: (value: string) => choose((state) => setMarketFilterSector(state, value)),
    setSelectedExchange: (value: string) => choose((state) => setMarketFilterExchange(state, value)),
    setSelectedWatchlistProduct: (value: string) =>
      choose((state) => setMarketFilterWatchlistProduct(state, value)),
    setNameFilters: (names: string[] | null) => change((state) => setMarketNameFilters(state, names)),
    setCalendar: (date: string | null, products: string[]) =>
      change((state) => setMarketCalendar(state, date, products)),
  });
}
