import { expect, it, vi } from 'vitest';
import { createChartStore } from './chart-store';
import { mergeIndicatorData } from './indicator-cache';
import { createLightChartSettingsStore } from './settings-store';

const point = (time: number, value = 0) => ({ time, value });

it.each([
  ['in place of the last', [point(1), point(2)], point(2, 5), [point(1), point(2, 5)]],
  ['after the last', [point(1)], point(2), [point(1), point(2)]],
  ['before the first', [point(5)], [point(2), point(9)], [point(2), point(5), point(9)]],
  ['into nothing', [], point(3), [point(3)]],
  ['of one time, of which the last counts', [], [point(3), point(3, 5)], [point(3, 5)]],
  ['none', [point(1)], [], [point(1)]],
])('merges points %s', (_name, cached, incoming, merged) => {
  expect(mergeIndicatorData(cached, incoming)).toEqual(merged);
});

it('tells nobody of a tip that says the same, and forgets the figures of another symbol', () => {
  const store = createChartStore();
  store.getState().setHeatmapTipsData({ visible: true, price: 3350, x: 4 });
  const listener = vi.fn();
  store.subscribe(listener);
  store.getState().setHeatmapTipsData({ visible: true, price: 3350, x: 4 });
  expect(listener).not.toHaveBeenCalled();
  store.getState().updatePriceSeries({ currentPrice: 78120 });
  store.getState().resetFigures();
  expect(store.getState().priceSeries.currentPrice).toBeNull();
});

function openSettings(stored?: object) {
  const records = new Map(stored ? [['settings', JSON.stringify(stored)]] : []);
  const store = createLightChartSettingsStore({
    storageName: 'settings',
    storage: () => ({
      getItem: (key) => records.get(key) ?? null,
      setItem: (key, text) => void records.set(key, text),
      removeItem: (key) => void records.delete(key),
    }),
  });
  return { store, saved: () => JSON.parse(records.get('settings') ?? '{}') };
}

it('mends what is stored field by field, and leaves another version alone', () => {
  const state = {
    resolution: '5',
    activeMainTab: 'news',
    enabledIndicators: ['skew', 'x', 'skew'],
    mainSeriesStyleByResolution: { '1': 'line', '5': 'candlestick' },
    optionChainColumnConfig: [],
  };
  const { store, saved } = openSettings({ state, version: 1 });
  expect(store.getState()).toMatchObject({
    resolution: '5',
    activeMainTab: 'chart',
    enabledIndicators: ['volume', 'skew'],
    mainSeriesStyleByResolution: { '1': 'baseline', '5': 'candlestick', '1D': 'candlestick' },
    rightSidebarWidth: 380,
  });
  expect(store.getState().optionChainColumnConfig.length).toBeGreaterThan(0);
  store.getState().setMainSeriesStyle('15', 'baseline');
  store.getState().setMainSeriesStyle('1', 'line');
  store.getState().toggleIndicator('rv');
  expect(saved()).toMatchObject({ version: 1, state: { enabledIndicators: ['volume', 'rv', 'skew'] } });
  expect(store.getState().mainSeriesStyleByResolution['1']).toBe('baseline');
  vi.spyOn(console, 'error').mockReturnValue();
  expect(openSettings({ state, version: 7 }).store.getState().resolution).toBe('1');
});
