// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest';
import { createMarketFiltersStore } from './filters-store';
import { MARKET_SETTINGS_DEFAULTS, useMarketSettings } from './settings';

beforeEach(() => {
  useMarketSettings.setState(MARKET_SETTINGS_DEFAULTS);
});
const now = () => useMarketSettings.getState();

it('goes back to all products when a choice is made again, and leaves names behind', () => {
  now().setSelectedSector('AG');
  now().setNameFilters(['豆粕']);
  now().setSelectedSector('AG');
  expect(now()).toMatchObject({ selectedSector: '', nameFilters: null });
});

it('reads what an earlier version has stored', async () => {
  const state = { selectedSector: 'AG', nameFilters: [], metricFilters: { carry: { min: '5', max: '' } } };
  localStorage.setItem('quorvane-tarvik-market-settings', JSON.stringify({ state, version: 0 }));
  await useMarketSettings.persist.rehydrate();
  expect(now()).toMatchObject({ selectedSector: 'AG', nameFilters: null, contentView: 'table' });
  expect(now().metricFilters).toMatchObject({ carry: { min: '5', max: '' }, rv22: { min: '', max: '' } });
});

it('keeps filters in a cache', () => {
  const kept = new Map<string, unknown>();
  const cache = {
    get: (key: string) => kept.get(key) ?? null,
    set: (key: string, value: unknown) => void kept.set(key, value),
  };
  const filters = createMarketFiltersStore(cache);
  filters.setShowOverseas(false);
  filters.setNameFilters(['豆粕']);
  filters.setSelectedSector('AG');
  const again = createMarketFiltersStore(cache).getState();
  expect(again).toMatchObject({
    showOverseas: false,
    nightTradingOnly: false,
    selectedSector: 'AG',
    nameFilters: null,
  });
});
