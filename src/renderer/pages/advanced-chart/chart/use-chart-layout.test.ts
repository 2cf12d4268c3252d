// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { TradingViewStorageAdapter } from '../storage/storage-adapter';
import { changeChartMemory, readChartMemory } from './chart-settings';
import { useChartLayout } from './use-chart-layout';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => vi.useRealTimers());

const adapter = new TradingViewStorageAdapter(localStorage);
const openChart = (ownerId: string, symbol: string) => {
  const datafeed = { isListed: async () => true } as never;
  const place = { ownerId, adapter, datafeed, symbol, resolution: '5', onOpen() {} };
  return renderHook(() => useChartLayout(place)).result;
};
const setIndicators = (ownerId: string, ...indicators: string[]) => {
  const { settings } = readChartMemory(ownerId);
  act(() => changeChartMemory(ownerId, { settings: { ...settings, indicators } }));
};
const saved = () =>
  adapter.getAllCharts().map(({ id, name, symbol }) => {
    const { indicators } = JSON.parse(String(adapter.getChartContent(id)));
    return [
      name,
      symbol,
      indicators,
      [...(adapter.loadLineToolsAndGroups(id, 'M202609')?.sources.keys() ?? [])],
    ];
  });
const wait = () => act(() => vi.advanceTimersByTime(5000));

it('keeps what two charts have made of one layout', () => {
  const one = openChart('one', 'M2609');
  const other = openChart('other', 'CU2605');
  act(() => one.current.saveAs('晨间'));
  const { id } = readChartMemory('one').layout!;
  adapter.changeLineTool(id, 'M202609', 'line', { name: 'trendLine' });
  act(() => other.current.open(id));

  setIndicators('one', 'MA');
  wait();
  expect(saved()).toEqual([['晨间', 'M2609', ['MA'], ['line']]]);

  setIndicators('other', 'MACD');
  wait();
  expect(saved()).toEqual([
    ['晨间', 'M2609', ['MA'], ['line']],
    ['晨间 副本', 'CU2605', ['MACD'], ['line']],
  ]);

  // A window that closes saves what is not yet saved.
  setIndicators('other', 'RSI');
  act(() => void window.dispatchEvent(new Event('pagehide')));
  expect(saved()[1]).toEqual(['晨间 副本', 'CU2605', ['RSI'], ['line']]);

  act(() => one.current.remove(id));
  setIndicators('one', 'KDJ');
  wait();
  expect(saved()).toHaveLength(1);
});
