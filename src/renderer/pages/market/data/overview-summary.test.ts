import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { filterMarketDataByName, filterMarketRows } from './filter-rows';
import { buildOverviewSummary } from './overview-summary';

beforeEach(() => {
  vi.useFakeTimers({ now: Date.parse('2026-03-18T15:00:00+08:00') });
});
afterEach(() => {
  vi.useRealTimers();
});

const rows = [
  { product: 'M', sector: 'AG', ctn: 0, atmv_1dchg: -0.2, atmv_percentile: 40, expiry_date: '2026-03-25' },
  {
    product: 'CU',
    sector: 'MT',
    ctn: -0.01,
    atmv_1dchg: 0,
    atmv_percentile: null,
    expiry_date: '2026-03-26',
  },
  { product: 'IF', sector: 'EQ', ctn: null, atmv_1dchg: 1, atmv_percentile: 60, expiry_date: '2026-03-19' },
];

it('counts what stands still as rising, and leaves out what has no change', () => {
  expect(buildOverviewSummary(rows)).toEqual({
    count: 2,
    upCount: 1,
    downCount: 1,
    ivUpCount: 1,
    ivDownCount: 1,
    nearExpiryCount: 1,
    sectorCount: 3,
    meanAtmvPercentile: 50,
    meanSkewPercentile: null,
  });
});

const filters = {
  activeTab: 'sector',
  selectedSector: '',
  selectedExchange: '',
  selectedWatchlistProduct: '',
  nightTradingOnly: false,
  showOverseas: true,
} as const;
const listed = [
  { product: 'M', prodUnd: 'M', product_alias: '豆粕', sector: 'AG', has_night_trading: 1 },
  { product: 'IO', prodUnd: 'IF', product_alias: '沪深300', sector: 'EQ', has_night_trading: 0 },
  { product: 'CL', prodUnd: 'CL', product_alias: '原油', sector: 'OS', is_overseas: 1, has_night_trading: 1 },
];

it.each([
  [{}, 'M IO CL'],
  [{ selectedSector: 'EQ' }, 'IO'],
  [{ nightTradingOnly: true }, 'M CL'],
  [{ showOverseas: false }, 'M IO'],
  [{ activeTab: 'watchlist' as const }, 'IO'],
])('shows with %o: %s', (changed, products) => {
  const shown = filterMarketRows(listed, { ...filters, ...changed }, new Set(['IF']));
  expect(shown.map(({ product }) => product).join(' ')).toBe(products);
});

it('tells no names from no name', () => {
  expect(filterMarketDataByName(listed, null)).toHaveLength(3);
  expect(filterMarketDataByName(listed, [])).toHaveLength(0);
  expect(filterMarketDataByName(listed, ['豆粕'])).toHaveLength(1);
});
