// @vitest-environment happy-dom
import { type EChartsType, getInstanceByDom, init } from 'echarts/core';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createChartHost } from './chart-host';

// Vitest lifts these mocks above the imports, so the host under test already receives the fakes
// and no real chart part is registered.
vi.mock('./echarts', () => ({ prepareCharts: () => {} }));
vi.mock('echarts/core', () => ({ init: vi.fn(), getInstanceByDom: vi.fn() }));

/**
 * Stands in for the library's chart with just what the host and its helpers call. Its width
 * follows the element until a test pins `getWidth`, which lets the two differ as they do before a
 * resize.
 */
function fakeChart(element: HTMLElement) {
  let disposed = false;
  const chart = {
    getDom: () => element,
    getWidth: vi.fn(() => element.clientWidth),
    getHeight: () => element.clientHeight,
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
    getZr: () => ({
      on: (event: string, listener: (at: object) => void) => {
        pointer[event] = listener;
      },
    }),
  };
  return chart as unknown as EChartsType & typeof chart;
}

/**
 * Shared by all fakes and keyed by event: a newer chart's listener replaces the older one's. Tests
 * call these to play the pointer.
 */
const pointer: Record<string, (at: object) => void> = {};
const charts: ReturnType<typeof fakeChart>[] = [];
let element: HTMLElement;

function sized(width: number): HTMLElement {
  const created = document.createElement('div');
  // The test DOM does no layout, so the sizes are set by hand, and configurable so that a test can
  // change them later.
  Object.defineProperties(created, {
    clientWidth: { configurable: true, value: width },
    clientHeight: { configurable: true, value: width },
  });
  created.style.setProperty('--zent-red', '#ff0000');
  document.body.append(created);
  return created;
}

beforeEach(() => {
  // Only the frame functions are faked; `performance.now` stays out of it and is mocked separately
  // where the time spent matters.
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

/**
 * The element is read through the closure at each call, so a test can swap it under a living host.
 */
const host = () =>
  createChartHost({
    getElement: () => element,
    themeName: 'dark',
    observeResize: true,
    observeWindowResize: true,
  });
const nextFrame = () => vi.advanceTimersToNextFrame();

it('draws what was asked for last as soon as there is room, with the handlers that waited', () => {
  element = sized(0);
  const chart = host();
  const click = () => {};
  chart.on('click', click);
  // Nothing waits for this event; taking it off must leave the click handler in place.
  chart.off('legendselectchanged');
  chart.renderEcharts({ title: {} });
  chart.renderEcharts({ series: [] });
  expect(charts).toHaveLength(0);
  Object.defineProperties(element, { clientWidth: { value: 50 }, clientHeight: { value: 50 } });
  chart.resize();
  // `resize` only schedules, so the chart is made in this frame, not in the call above.
  nextFrame();
  // The first options were replaced before anything could be drawn, so only the last ones arrive.
  expect(charts[0]!.setOption).toHaveBeenCalledExactlyOnceWith(
    { series: [] },
    { notMerge: false, lazyUpdate: true },
  );
  expect(charts[0]!.on).toHaveBeenCalledExactlyOnceWith('click', click);
  chart.off('click');
  expect(charts[0]!.off).toHaveBeenCalledWith('click', undefined);
});

it('shows the tip again that new data take away from a still pointer', () => {
  const chart = host();
  // The third argument is `notMerge`: only a draw from scratch makes the host show the tip again.
  const drawAnew = () => chart.renderEcharts({ series: [] }, false, true);
  const shown = () => charts[0]!.dispatchAction.mock.calls.filter(([{ type }]) => type === 'showTip');
  drawAnew();
  pointer.mousemove!({ offsetX: 10, offsetY: 20 });
  drawAnew();
  // The first draw came before the pointer had moved, so only the second one brings a tip.
  expect(shown()).toEqual([[{ type: 'showTip', x: 10, y: 20 }]]);

  // Both ways to lose the tip are tried: a hiding action, then a pointer that leaves the canvas.
  // Neither draw after them adds to the one tip counted before.
  chart.dispatchAction({ type: 'hideTip' });
  drawAnew();
  pointer.mousemove!({ offsetX: 10, offsetY: 20 });
  pointer.globalout!({});
  drawAnew();
  expect(shown()).toHaveLength(1);
});

it('follows the size of its element, but not into hiding', () => {
  const chart = host();
  chart.renderEcharts({ title: {} });
  const resizeTo = (width: number) => {
    Object.defineProperty(element, 'clientWidth', { value: width, configurable: true });
    // Pins the chart's own width at 100, apart from the element's.
    charts[0]!.getWidth.mockReturnValue(100);
    chart.resize();
    nextFrame();
  };
  // Width 0 means hidden and 100 is what the chart has already, so neither resizes it; 80 does.
  resizeTo(0);
  resizeTo(100);
  expect(charts[0]!.resize).not.toHaveBeenCalled();
  resizeTo(80);
  expect(charts[0]!.resize).toHaveBeenCalledOnce();
});

it('has a size of whole pixels of the page and of the screen at every zoom', () => {
  const page = document.createElement('div');
  page.setAttribute('style', '--page-scale: 1.25');
  document.body.append(page);
  page.append(element);
  const resizeTo = (width: number) =>
    Object.defineProperty(element, 'clientWidth', { value: width, configurable: true });
  resizeTo(331);
  const chart = host();
  chart.renderEcharts({ title: {} });
  // At a scale of 1.25, four page pixels make five screen pixels, so 331 is cut to 328, which is
  // 410 on the screen. The height of 100 makes 125 and stays.
  const size = { width: 328, height: 100 };
  expect(vi.mocked(init).mock.lastCall?.[2]).toEqual({ devicePixelRatio: 1.25, ...size });
  charts[0]!.getWidth.mockReturnValue(328);
  // 330 is cut to 328 again and changes nothing; 332 makes 415 whole screen pixels and brings the
  // only resize.
  for (const width of [330, 332]) {
    resizeTo(width);
    chart.resize();
    nextFrame();
  }
  expect(charts[0]!.resize.mock.calls).toEqual([[{ ...size, width: 332 }]]);
});

it('draws charts of a crowded page only near the view, a few in each frame', () => {
  const observed: ((entries: { isIntersecting: boolean }[]) => void)[] = [];
  class Observer {
    constructor(notify: (typeof observed)[number]) {
      observed.push(notify);
    }
    observe() {}
    disconnect() {}
  }
  // Must be in place before the hosts are made, since each creates its observer at once.
  // `observed` then holds their callbacks in the same order.
  vi.stubGlobal('IntersectionObserver', Observer);
  let now = 0;
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  const elements = [sized(10), sized(10), sized(10)];
  const hosts = elements.map((own) =>
    createChartHost({
      getElement: () => own,
      themeName: 'dark',
      observeResize: true,
      observeWindowResize: true,
      drawWithin: 240,
    }),
  );
  vi.mocked(init).mockImplementation((dom) => {
    // Making a chart takes 9 ms on this clock, more than the 8 ms budget of a frame, so each frame
    // draws just one.
    now += 9;
    charts.push(fakeChart(dom as HTMLElement));
    return charts.at(-1)!;
  });
  for (const chart of hosts) chart.renderEcharts({ title: {} });
  // The third element is not reported as near yet, which is why the count stays at 2 in the third
  // frame.
  for (const notify of observed.slice(0, 2)) notify([{ isIntersecting: true }]);
  const counts = [charts.length];
  for (let frame = 0; frame < 3; frame++) {
    nextFrame();
    counts.push(charts.length);
  }
  expect(counts).toEqual([0, 1, 2, 2]);
  observed[2]?.([{ isIntersecting: true }]);
  nextFrame();
  expect(charts.map((chart) => chart.getDom())).toEqual(elements);
  // Undone here because `afterEach` gives back only the timers.
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

it('draws new options instead of the old ones when the theme has just changed', () => {
  const chart = host();
  chart.renderEcharts({ color: ['var(--zent-red)'] });
  // The first render draws at once, with the variable that `sized` put on the element.
  expect(charts[0]!.setOption.mock.lastCall?.[0]).toEqual({ color: ['#ff0000'] });
  chart.setTheme('light');
  chart.renderEcharts({ title: {} }, true, true);
  // The theme change has already scheduled a frame, so these options wait for it instead of being
  // drawn twice.
  expect(charts[0]!.setOption).toHaveBeenCalledOnce();
  nextFrame();
  // A second frame shows that nothing is left over to draw again.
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
  // Rendering finds another element behind `getElement`, ends the chart on the old one and makes a
  // new one.
  chart.renderEcharts({ title: {} });
  expect(charts.map(({ isDisposed }) => isDisposed())).toEqual([true, false]);
  end();
  expect(charts[1]!.isDisposed()).toBe(true);
});

it('survives a failure of the chart library', () => {
  const complaint = vi.spyOn(console, 'error').mockImplementation(() => {});
  const chart = host();
  // Makes the chart without drawing, so that its `setOption` can be made to throw before the first
  // render.
  chart.initCharts();
  charts[0]!.setOption.mockImplementation(() => {
    throw new Error('no such series');
  });
  chart.renderEcharts({ series: [{ type: 'nothing' }] });
  // The error is logged once and does not reach the caller of `renderEcharts`.
  expect(complaint).toHaveBeenCalledExactlyOnceWith('Error rendering chart:', expect.any(Error));
  complaint.mockRestore();
});
