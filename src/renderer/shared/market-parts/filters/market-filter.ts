import { extractProductUndFromSymbol } from '@/shared-core/instruments/product-codes';

export type MarketFilterTab = 'sector' | 'exchange' | 'watchlist';

/** What narrows a list of products; an empty text stands for all. */
export interface MarketFilterState {
  activeTab: MarketFilterTab;
  selectedSector: string;
  selectedExchange: string;
  selectedWatchlistProduct: string;
}

export const NO_PRODUCT_PASSES = '没有符合筛选条件的品种';

/** The choice with its changes, as the settings of a page keep them. */
export interface MarketFilterSettings extends MarketFilterState {
  setActiveTab: (tab: MarketFilterTab) => void;
  setSelectedSector: (value: string) => void;
  setSelectedExchange: (value: string) => void;
  setSelectedWatchlistProduct: (value: string) => void;
}

export interface NameCalendarState {
  /** Names of products; null for all. */
  nameFilters: string[] | null;
  /** A day of the expiry calendar, and what expires on it. */
  calendarDate: string | null;
  calendarProducts: string[];
}

export const DEFAULT_MARKET_FILTER_STATE: MarketFilterState = {
  activeTab: 'sector',
  selectedSector: '',
  selectedExchange: '',
  selectedWatchlistProduct: '',
};

export const EMPTY_NAME_CALENDAR: NameCalendarState = {
  nameFilters: null,
  calendarDate: null,
  calendarProducts: [],
};

/** Another tab keeps only the choice of its own kind. */
export function setMarketFilterActiveTab<S extends MarketFilterState>(
  previous: S,
  activeTab: MarketFilterTab,
): S {
  return {
    ...previous,
    activeTab,
    selectedSector: activeTab === 'sector' ? previous.selectedSector : '',
    selectedExchange: activeTab === 'exchange' ? previous.selectedExchange : '',
    selectedWatchlistProduct: activeTab === 'watchlist' ? previous.selectedWatchlistProduct : '',
  };
}

export const setMarketFilterSector = <S extends MarketFilterState>(state: S, selectedSector: string): S => ({
  ...state,
  selectedSector,
});

export const setMarketFilterExchange = <S extends MarketFilterState>(
  state: S,
  selectedExchange: string,
): S => ({ ...state, selectedExchange });

export const setMarketFilterWatchlistProduct = <S extends MarketFilterState>(
  state: S,
  selectedWatchlistProduct: string,
): S => ({ ...state, selectedWatchlistProduct });

/** For the settings of a page. */
export const createMarketFilterSettings = (
  change: (next: (state: MarketFilterState) => MarketFilterState) => void,
): MarketFilterSettings => ({
  ...DEFAULT_MARKET_FILTER_STATE,
  setActiveTab: (tab) => change((state) => setMarketFilterActiveTab(state, tab)),
  setSelectedSector: (value) => change((state) => setMarketFilterSector(state, value)),
  setSelectedExchange: (value) => change((state) => setMarketFilterExchange(state, value)),
  setSelectedWatchlistProduct: (value) => change((state) => setMarketFilterWatchlistProduct(state, value)),
});

export const setMarketNameFilters = <S extends NameCalendarState>(
  state: S,
  nameFilters: string[] | null,
): S => ({ ...state, nameFilters });

export const setMarketCalendar = <S extends NameCalendarState>(
  state: S,
  calendarDate: string | null,
  calendarProducts: string[],
): S => ({ ...state, calendarDate, calendarProducts });

export const withClearedNameCalendar = <S extends NameCalendarState>(state: S): S => ({
  ...state,
  ...EMPTY_NAME_CALENDAR,
});

export function createWatchlistProductSet(items: readonly { symbol: string }[]): Set<string> {
  return new Set(items.map(({ symbol }) => extractProductUndFromSymbol(symbol)).filter(Boolean));
}

type WatchlistFilter = Pick<MarketFilterState, 'activeTab' | 'selectedWatchlistProduct'>;

/** The products that a view of the watchlist loads; none on the other tabs. */
export function getSelectedWatchlistUnds(
  { activeTab, selectedWatchlistProduct }: WatchlistFilter,
  products: ReadonlySet<string>,
): string[] {
  if (activeTab !== 'watchlist') return [];
  if (selectedWatchlistProduct === '') return [...products];
  return products.has(selectedWatchlistProduct) ? [selectedWatchlistProduct] : [];
}

export function matchesMarketFilterWatchlist(
  { activeTab, selectedWatchlistProduct }: WatchlistFilter,
  products: ReadonlySet<string>,
  productUnd: string | null | undefined,
): boolean {
  if (activeTab !== 'watchlist') return true;
  const product = productUnd?.trim() ?? '';
  return products.has(product) && (selectedWatchlistProduct || product) === product;
}
