// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { tellTabChoice } from '../../../ground/desk/tabs/tab-choices';
import { TradingViewStorageAdapter } from '../storage/storage-adapter';
import { changeChartMemory, readChartMemory } from './chart-settings';
import { useChartLayout } from './use-chart-layout';

beforeEach(() => {
  localStorage.clear();
  vi.useFakeTimers();
});
afterEach(() => vi.useRealTimers());

const adapter = new TradingViewStorageAdapter(localStorage);
const openChart = (ownerId: string, symbol: string, onOpen = (_symbol: string | null) => {}) => {
  const datafeed = { isListed: async () => true } as never;
  const place = { ownerId, adapter, datafeed, symbol, resolution: '5', onOpen };
  return renderHook((change: object) => useChartLayout({ ...place, ...change }), { initialProps: {} });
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
  const one = openChart('one', 'M2609').result;
  const other = openChart('other', 'CU2605').result;
  act(() => one.current.saveAs('晨间'));
  const { id } = readChartMemory('one').layout!;
  adapter.changeLineTool(id, 'M202609', 'line', { name: 'trendLine' });
  act(() => other.current.open(id));

  // In whichever order they were chosen.
  setIndicators('one', 'MACD', 'MA');
  wait();
  setIndicators('one', 'RSI', 'MA');
  wait();
  expect(saved()).toEqual([['晨间', 'M2609', ['MA', 'RSI'], ['line']]]);

  setIndicators('other', 'MACD');
  wait();
  expect(saved()).toEqual([
    ['晨间', 'M2609', ['MA', 'RSI'], ['line']],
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

it('saves a changed layout when another one is opened or the chart goes, each with its own settings', () => {
  const chart = openChart('switching', 'M2609');
  const save = (name: string) => {
    act(() => chart.result.current.saveAs(name));
    return readChartMemory('switching').layout!.id;
  };
  const first = save('一');
  save('二');
  setIndicators('switching', 'MA');
  act(() => chart.result.current.open(first));
  setIndicators('switching', 'BOLL');
  chart.unmount();
  const layouts = [
    ['一', 'M2609', ['BOLL'], []],
    ['二', 'M2609', ['MA'], []],
  ];
  expect(saved()).toEqual(layouts);

  // What has come back knows that it was saved.
  const again = openChart('switching', 'M2609');
  setIndicators('switching', 'KDJ');
  wait();
  expect(saved()[0]).toEqual(['一', 'M2609', ['KDJ'], []]);
  again.unmount();
  expect(saved()).toHaveLength(2);
});

it('closes a layout, which it saves first, and goes on with what it shows', async () => {
  const onOpen = vi.fn();
  const { result } = openChart('closing', 'M2609', onOpen);
  act(() => result.current.saveAs('晨间'));
  const { id } = readChartMemory('closing').layout!;
  act(() => result.current.open(id));
  setIndicators('closing', 'BOLL');
  await act(async () => result.current.close());
  const { layout, settings } = readChartMemory('closing');
  expect([layout, settings.indicators]).toEqual([undefined, ['BOLL']]);
  // Nor does the layout's contract come after it.
  expect(onOpen).not.toHaveBeenCalled();
  setIndicators('closing', 'RSI');
  wait();
  expect(saved()).toEqual([['晨间', 'M2609', ['BOLL'], []]]);
});

it.each([
  ['nothing', () => {}, ['M2609']],
  ['another period', ({ rerender }) => rerender({ resolution: '1D' }), []],
  ['the same contract in another widget', () => tellTabChoice('positions'), []],
  [
    'the same contract in the chart',
    () => changeChartMemory('late', { pick: { symbol: 'CU2605', isLinked: true } }),
    [],
  ],
  ['another tab', ({ unmount }) => unmount(), []],
] satisfies [string, (chart: ReturnType<typeof openChart>) => void, string[]][])(
  "shows a layout's late contract when the user has meanwhile chosen %s",
  async (_name, choose, shown) => {
    const onOpen = vi.fn();
    const chart = openChart('late', 'CU2605', onOpen);
    const { id } = adapter.saveChart({ name: '夜盘', symbol: 'M2609', resolution: '5', content: '{}' });
    await act(async () => {
      chart.result.current.open(id);
      act(() => choose(chart));
    });
    expect(onOpen.mock.calls.map(([symbol]) => symbol)).toEqual(shown);
    expect(readChartMemory('late').layout?.name).toBe('夜盘');
  },
);
