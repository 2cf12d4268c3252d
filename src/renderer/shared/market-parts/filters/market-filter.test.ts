import { expect, it } from 'vitest';
import {
  createWatchlistProductSet,
  DEFAULT_MARKET_FILTER_STATE,
  getSelectedWatchlistUnds,
  matchesMarketFilterWatchlist,
  setMarketFilterActiveTab,
  setMarketFilterSector,
} from './market-filter';

it('forgets the choice of a tab that is left', () => {
  const chosen = setMarketFilterSector(DEFAULT_MARKET_FILTER_STATE, 'AG');
  const left = setMarketFilterActiveTab(chosen, 'exchange');
  expect(left.selectedSector).toBe('');
  expect(setMarketFilterActiveTab(left, 'sector').selectedSector).toBe('');
  expect(setMarketFilterActiveTab(chosen, 'sector').selectedSector).toBe('AG');
});

const products = createWatchlistProductSet([
  { symbol: 'M' },
  { symbol: 'M:202509' },
  { symbol: 'IF:202601' },
]);

it.each([
  ['sector', '', [], { M: true, CU: true, '': true }],
  ['watchlist', '', ['M', 'IF'], { M: true, ' M ': true, CU: false, '': false }],
  ['watchlist', 'M', ['M'], { M: true, IF: false }],
  ['watchlist', 'CU', [], { M: false, CU: false }],
] as const)('on the tab %s with "%s" chosen', (activeTab, selectedWatchlistProduct, loaded, passing) => {
  const filter = { activeTab, selectedWatchlistProduct };
  expect(getSelectedWatchlistUnds(filter, products)).toEqual(loaded);
  for (const [product, passes] of Object.entries(passing)) {
    expect(matchesMarketFilterWatchlist(filter, products, product), product).toBe(passes);
  }
});
