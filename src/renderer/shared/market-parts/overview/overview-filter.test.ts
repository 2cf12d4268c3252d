import { expect, it } from 'vitest';
import { DEFAULT_MARKET_FILTER_STATE } from '../filters/market-filter';
import { passesOverviewFilters } from './overview-filter';

const gold = { productUnd: 'AU', sector: 'MT', exchange: 'SHFE', hasNightTrading: true };
const eggs = { productUnd: 'JD', sector: 'AG', exchange: 'DCE', hasNightTrading: false };

it.each([
  ['nothing chosen', {}, [true, true, true]],
  ['a sector', { selectedSector: 'MT' }, [true, false, false]],
  ['an exchange', { selectedExchange: 'DCE' }, [false, true, false]],
  ['night trading', { nightTradingOnly: true }, [true, false, false]],
  ['the watchlist', { activeTab: 'watchlist' as const }, [false, true, false]],
])('lets the right products pass with %s', (_, chosen, expected) => {
  const filters = { ...DEFAULT_MARKET_FILTER_STATE, nightTradingOnly: false, ...chosen };
  const passed = [gold, eggs, undefined].map((product) =>
    passesOverviewFilters(filters, new Set(['JD']), product),
  );
  expect(passed).toEqual(expected);
});
