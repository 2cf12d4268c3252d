// @vitest-environment happy-dom
import { type EChartsType, getInstanceByDom, init } from 'echarts/core';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createChartHost } from './chart-host';

vi.mock('./echarts', () => ({ prepareCharts: () => {} }));
vi.mock('echarts/core', () => ({ init: vi.fn(), getInstanceByDom: vi.fn() }));

function fakeChart(element: HTMLElement) {
  let disposed = false;
  const chart = {
    getDom: () => element,
    isDisposed: () => disposed,
    dispose: vi.fn(() => {
      disposed = true;
    }),
    setTheme: vi.fn(),
    setOption: vi.fn(),
    clear: vi.fn(),
    resize: vi.fn(),
    on: vi.fn(),
    off: vi.fn(),
    dispatchAction: vi.fn(),
  };
  return chart as unknown as EChartsType & typeof chart;
}

const charts: ReturnType<typeof fakeChart>[] = [];
let element: HTMLElement;

function sized(width: number): HTMLElement {
  const created = document.createElement('div');
  Object.defineProperties(created, {
    clientWidth: { configurable: true, value: width },
    clientHeight: { configurable: true, value: width },
  });
  created.style.setProperty('--zent-red', '#ff0000');
  document.body.append(created);
  return created;
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['requestAnimationFrame', 'cancelAnimationFrame'] });
  element = sized(100);
  charts.length = 0;
  vi.mocked(getInstanceByDom).mockReturnValue(undefined);
  vi.mocked(init).mockImplementation((dom) => {
    const chart = fakeChart(dom as HTMLElement);
    charts.push(chart);
    return chart;
  });
});
afterEach(() => {
  vi.useRealTimers();
});

const host = () =>
  createChartHost({
    getElement: () => element,
    themeName: 'dark',
    observeResize: true,
    observeWindowResize: true,
  });
const nextFrame = () => vi.advanceTimersToNextFrame();

it('makes a chart only where there is room, and then draws what was asked for last', () => {
  element = sized(0);
  const chart = host();
  chart.renderEcharts({ series: [] });
  expect(charts).toHaveLength(0);
  Object.defineProperties(element, { clientWidth: { value: 50 }, clientHeight: { value: 50 } });
  chart.resize();
  nextFrame();
  expect(charts[0]!.setOption).not.toHaveBeenCalled();
  chart.setTheme('light');
  nextFrame();
  expect(charts[0]!.setTheme).toHaveBeenCalledOnce();
  expect(charts[0]!.setOption).toHaveBeenCalledExactlyOnceWith({ series: [] }, { lazyUpdate: true });
});

it('draws new options instead of the old ones when the theme has just changed', () => {
  const chart = host();
  chart.renderEcharts({ color: ['var(--zent-red)'] });
  expect(charts[0]!.setOption.mock.lastCall?.[0]).toEqual({ color: ['#ff0000'] });
  chart.setTheme('light');
  chart.renderEcharts({ title: {} }, true, true);
  expect(charts[0]!.setOption).toHaveBeenCalledOnce();
  nextFrame();
  nextFrame();
  expect(charts[0]!.clear).toHaveBeenCalledOnce();
  expect(charts[0]!.setOption.mock.calls.slice(1)).toEqual([
    [{ title: {} }, { notMerge: true, lazyUpdate: false }],
  ]);
});

it('ends the old chart when its element is replaced, and everything at the end', () => {
  const chart = host();
  const end = chart.start();
  chart.renderEcharts({ title: {} });
  element = sized(80);
  chart.renderEcharts({ title: {} });
  expect(charts.map(({ isDisposed }) => isDisposed())).toEqual([true, false]);
  end();
  expect(charts[1]!.isDisposed()).toBe(true);
});

it('survives a failure of the chart library', () => {
  const complaint = vi.spyOn(console, 'error').mockImplementation(() => {});
  const chart = host();
  chart.initCharts();
  charts[0]!.setOption.mockImplementation(() => {
    throw new Error('no such series');
  });
  chart.renderEcharts({ series: [{ type: 'nothing' }] });
  expect(complaint).toHaveBeenCalledExactlyOnceWith('Error rendering chart:', expect.any(Error));
  complaint.mockRestore();
});
