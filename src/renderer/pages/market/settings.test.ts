// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it } from 'vitest';
import { getWatchlistPageSelect } from '../../shared/watchlist/page-select';
import { createMarketFiltersStore } from './filters-store';
import { MARKET_SETTINGS_DEFAULTS, useMarketSettings } from './settings';
import { useShownSettings } from './use-shown-settings';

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

it('keeps the stored ranges when another one is chosen beside a product of the watchlist', () => {
  const [carry, rv22] = [
    { min: '5', max: '' },
    { min: '15', max: '' },
  ];
  now().setMetricFilters({ ...now().metricFilters, carry });
  const { result } = renderHook(useShownSettings);
  act(() => getWatchlistPageSelect()?.('CU:202609'));
  const { pinned, settings } = result.current;
  expect([pinned, settings.metricFilters.carry.min]).toEqual(['CU', '']);
  act(() => settings.setMetricFilters({ ...settings.metricFilters, rv22 }));
  expect(result.current).toMatchObject({ pinned: '', settings: { metricFilters: { carry, rv22 } } });

  // "不限" ends its own range alone.
  act(() => getWatchlistPageSelect()?.('CU:202609'));
  const none = { min: '', max: '' };
  const shown = result.current.settings;
  act(() => shown.setMetricFilters({ ...shown.metricFilters, carry: none }));
  expect(now().metricFilters).toMatchObject({ carry: none, rv22 });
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
