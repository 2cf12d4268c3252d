import { describe, expect, it } from 'vitest';
import { normalizeProductProfile } from '@/shared-core/products/product-profile';
import { DEFAULT_MARKET_FILTER_STATE } from '../../../shared/market-parts/filters/market-filter';
import { DEFAULT_OPTION_FLOW_FILTER_SETTINGS as DEFAULTS } from '../alerts/filter-alerts';
import { getPctMoveSliderMax, isFilteredByUser, toggleMoveType, toOptionSideTabKey } from './filter-draft';
import { createAlertFilter, mapSectors, type ProductChoices, resolveProductScope } from './product-scope';

const profiles = [
  ['DCE', 'M', 'agriculture'],
  ['CZCE', 'MA', 'energy'],
  ['CZCE', 'CF', 'agriculture'],
].flatMap(
  ([exchange, product, sector]) =>
    normalizeProductProfile({
      symbol: `OPT_${exchange}_${product}`,
      product_und: product,
      exchange,
      sector,
    }) ?? [],
);

const alerts = profiles.map(({ symbolId }) => ({
  time: '',
  instrument: `${symbolId}:202609:C:1`,
  contract_code: symbolId,
  side: 'ask',
  rule_id: 'r001_single_trade',
  window_volume: 1_000,
}));

const NOTHING: ProductChoices = {
  ...DEFAULT_MARKET_FILTER_STATE,
  selectedWatchlistUnds: [],
  pickedUnds: [],
};

describe('which products have a say', () => {
  it.each<[string, Partial<ProductChoices>, string[]]>([
    ['nothing chosen', {}, ['M', 'MA', 'CF']],
    ['a sector', { selectedSector: 'agriculture' }, ['M', 'CF']],
    ['an exchange', { selectedExchange: 'CZCE' }, ['MA', 'CF']],
    ['products before the exchange', { selectedExchange: 'CZCE', pickedUnds: ['M'] }, ['M']],
    ['the watchlist', { activeTab: 'watchlist', selectedWatchlistUnds: ['MA'], pickedUnds: ['M'] }, ['MA']],
    ['an empty watchlist', { activeTab: 'watchlist' }, ['M', 'MA', 'CF']],
    ['a watched product without options', { activeTab: 'watchlist', selectedWatchlistUnds: ['EC'] }, []],
  ])('%s', (_, choices, products) => {
    const scope = resolveProductScope({ ...NOTHING, ...choices }, mapSectors(profiles));
    const shown = createAlertFilter(DEFAULTS, scope, profiles)(alerts);
    expect(shown.map(({ contract_code }) => contract_code.split('_')[2])).toEqual(products);
  });
});

it('keeps one kind of alert switched on', () => {
  const one = toggleMoveType(toggleMoveType(DEFAULTS, 'showPctMove'), 'showSingleTrade');
  expect(toggleMoveType(one, 'showRepeatedBurst')).toBe(one);
  expect(toggleMoveType(one, 'showPctMove').showPctMove).toBe(true);
});

it('shows the chosen side, and all for none', () => {
  const sides = [true, false].flatMap((showCall) =>
    [true, false].map((showPut) => toOptionSideTabKey({ showCall, showPut })),
  );
  expect(sides).toEqual(['all', 'call', 'put', 'all']);
});

it('makes room on the slider for a threshold beyond its end', () => {
  expect([50, 100, 123.4].map(getPctMoveSliderMax)).toEqual([100, 100, 130]);
});

it.each([
  ['nothing', {}, false],
  ['one side', { showPut: false }, true],
  ['no side, which stands for both', { showPut: false, showCall: false }, false],
  ['a threshold', { minVolume: 51 }, true],
  ['a threshold of another measure', { minSinglePremium: 200_000 }, false],
  ['that measure', { minSinglePremium: 200_000, singleTradeMetric: 'premium' as const }, true],
])('marks a list that %s narrows', (_, changed, isFiltered) => {
  expect(isFilteredByUser({ ...DEFAULTS, ...changed })).toBe(isFiltered);
});
