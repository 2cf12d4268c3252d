// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { CanvasChart } from './canvas-chart';
import type { Bar, PricedBar } from './contract';
import type { FinancialBatchChange } from './financial/data-source';
import { createChart } from './financial/financial-canvas-chart';
import type { SeriesType } from './options';
import type { SeriesOptions } from './scene/series-options';
import { COLORS, createChartDesk } from './testing/open-chart';

const MINUTE = 60_000;
const START = Date.UTC(2026, 2, 2, 1, 1);
const bar = (at: number, close = 100 + (at % 7)): PricedBar => ({
  time: START + at * MINUTE,
  open: 100,
  high: Math.max(100, close) + 1,
  low: Math.min(100, close) - 1,
  close,
  volume: 10 + at,
});
const BARS = Array.from({ length: 60 }, (_, at) => bar(at));

let desk: ReturnType<typeof createChartDesk>;
beforeEach(() => {
  desk = createChartDesk();
});
afterEach(() => {
  expect(desk.errors).toEqual([]);
  desk.close();
});

test('draws once for all changes of a frame, and asks for none afterwards', () => {
  const chart = desk.open();
  chart.setData(BARS);
  chart.updateData(bar(59, 103));
  chart.setTheme({});
  expect(desk.runFrame()).toBe(1);
  const bodies = desk.paintedOn(chart, 'series').filter(([name]) => name === 'fillRect');
  expect(bodies.length).toBeGreaterThan(100);
  expect(desk.runFrame()).toBe(0);
});

test('while it is hidden it asks for no frame, and afterwards it shows what it did before', () => {
  const chart = desk.open();
  chart.setData(BARS);
  chart.fitContent();
  desk.runFrame();
  const view = chart.viewport.visibleLogicalRange;
  desk.resize(0, 0);
  chart.updateData(bar(59, 104));
  chart.setTheme({});
  expect(desk.runFrame()).toBe(0);
  desk.resize(800, 424);
  expect(chart.viewport.visibleLogicalRange).toEqual(view);
  expect(chart.getPriceRange().range.max).toBeGreaterThan(105);
});

test('what a zoom brings into view has its prices on the axis, also when a price comes with it', () => {
  const chart = desk.open();
  chart.setData(BARS.map((one, at) => (at === 0 ? bar(0, 500) : one)));
  chart.setVisibleLogicalRange({ from: 30, to: 62 });
  desk.runFrame();
  for (let times = 0; times < 20; times++)
    chart.container.firstElementChild?.dispatchEvent(new KeyboardEvent('keydown', { key: '-' }));
  chart.updateData(bar(59, 101));
  desk.runFrame();
  expect(chart.viewport.visibleLogicalRange.from).toBeLessThan(0);
  expect(chart.getPriceRange().range.max).toBeGreaterThan(500);
});

test('a chart whose bars become a line marks new values with a ring, and candles again none', () => {
  const chart = desk.open();
  chart.setData(BARS);
  const framesAfterPrice = (seriesType: SeriesType, markerVisible = true) => {
    chart.applyOptions({ seriesType, lastPrice: { markerVisible } });
    chart.updateData(bar(59, 103));
    desk.runFrame();
    return desk.runFrame();
  };
  expect(framesAfterPrice('baseline')).toBe(1);
  expect(framesAfterPrice('candlestick')).toBe(0);
  // Without a dot there is nothing to draw it around.
  expect(framesAfterPrice('line', false)).toBe(0);
});

test('the ring of a new value ends by itself, and with it the frames', () => {
  const now = vi.spyOn(performance, 'now').mockReturnValue(1000);
  const chart = desk.open({ seriesType: 'line' });
  chart.setData(BARS);
  chart.updateData(bar(59, 103));
  for (const time of [1016, 1500, 2499]) {
    now.mockReturnValue(time);
    expect(desk.runFrame()).toBe(1);
  }
  now.mockReturnValue(2600);
  desk.runFrame();
  expect(desk.runFrame()).toBe(0);
});

test('beside the label that the crosshair covers, others of the same scale keep their figures', () => {
  const chart = desk.open({ lastPrice: { visible: false }, crosshair: { mode: 'normal' } });
  chart.setData(BARS);
  for (const [id, value] of [
    ['implied', 80],
    ['realized', 120],
  ] as const)
    chart.series.addLine({ id, lastValue: {} }).setData(BARS.map(({ time }) => ({ time, value })));
  desk.runFrame();
  chart.setCrosshairPosition({ time: BARS[50]!.time, y: chart.priceToCoordinate(80)! });
  desk.runFrame();
  const figures = desk
    .paintedOn(chart, 'series')
    .flatMap(([name, text]) => (name === 'fillText' ? [text] : []));
  expect([figures.includes('80.00'), figures.includes('120.00')]).toEqual([false, true]);
});

test('series that mark their value under the crosshair have a dot there, on their own scale', () => {
  const chart = desk.open({ lastPrice: { visible: false }, crosshair: { mode: 'normal' } });
  chart.setData(BARS);
  const line = { crosshairMarkerVisible: true, color: '#123456' };
  const points = BARS.slice(0, 51).map(({ time }) => ({ time, value: 5 }));
  chart.series.addLine({ ...line, pane: 'new' }).setData(points);
  chart.series.addLine({ ...line, crosshairMarkerVisible: false }).setData(points);
  const dots = (at: number) => {
    chart.setCrosshairPosition({ time: BARS[at]!.time });
    desk.runFrame();
    return desk.paintedOn(chart, 'interaction').filter(([name]) => name === 'arc').length;
  };
  // A dot has a rim.
  expect([dots(50), dots(51)]).toEqual([2, 0]);
});

test("the crosshair's labels leave no half of an axis' figure beside them", () => {
  const chart = desk.open({ crosshair: { mode: 'normal' } });
  let ticks: readonly { text: string; y: number }[] = [];
  chart.subscribePaint(({ priceTicks }) => {
    ticks = priceTicks;
  });
  chart.setData(BARS);
  desk.runFrame();
  const { text, y } = ticks[1]!;
  const figures = () =>
    desk.paintedOn(chart, 'series').flatMap(([name, value]) => (name === 'fillText' ? [value] : []));
  expect(figures()).toContain(text);
  for (const [distance, isWritten] of [
    [12, false],
    [20, true],
    [-12, false],
  ] as const) {
    chart.setCrosshairPosition({ time: BARS[50]!.time, y: y + distance });
    desk.runFrame();
    expect(figures().includes(text)).toBe(isWritten);
  }
  // The label of the last price keeps its colour alone.
  expect(figures()).toContain('103.00');
  chart.setCrosshairPosition({ time: BARS[50]!.time, y: chart.priceToCoordinate(103)! + 12 });
  desk.runFrame();
  expect(figures()).not.toContain('103.00');
  chart.setCrosshairPosition();
  desk.runFrame();
  expect(figures()).toContain(text);
});

test('when the view moves under a still crosshair, the bar is named that it stands on now', () => {
  const chart = desk.open({ crosshair: { mode: 'normal' } });
  chart.setData(BARS);
  desk.runFrame();
  const { time } = BARS[40]!;
  const x = chart.timeToCoordinate(time)!;
  chart.setCrosshairPosition({ time });
  chart.container.firstElementChild?.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowLeft' }));
  const logicalIndex = Math.round(chart.timeToLogical(chart.coordinateToTime(x)!)!);
  expect(logicalIndex).toBeLessThan(35);
  expect(chart.insight.get()).toMatchObject({ logicalIndex, time: BARS[logicalIndex]!.time });
});

test('step by step through the bars the price axis is as high as after one step', () => {
  const chart = desk.open();
  chart.setData(Array.from({ length: 600 }, (_, at) => bar(at, 100 + Math.round(20 * Math.sin(at / 20)))));
  const rangeAt = (from: number) => {
    chart.setVisibleLogicalRange({ from, to: from + 100 });
    desk.runFrame();
    return chart.getPriceRange().range;
  };
  for (let from = 400; from > 100; from -= 3) rangeAt(from);
  const slowly = rangeAt(100);
  rangeAt(400);
  expect(rangeAt(100)).toEqual(slowly);
});

test('an axis that fits its series again ends on the same ticks as before', () => {
  const chart = desk.open();
  chart.setData(BARS);
  desk.runFrame();
  const { range } = chart.getPriceRange();
  chart.setPriceRange({ min: 97, max: 105 });
  desk.runFrame();
  chart.setAutoScale(true);
  desk.runFrame();
  expect(chart.getPriceRange()).toEqual({ autoScale: true, range });
});

test.each<[SeriesOptions, string, string]>([
  [{}, 'main', 'main-right'],
  [{ paneId: 'below' }, 'below', 'below-right'],
  [{ scale: 'below-right' }, 'below', 'below-right'],
  [{ scale: 'new-left' }, 'main', 'mine-scale'],
  [{ scale: 'overlay', paneId: 'below' }, 'below', 'mine-scale'],
  [{ pane: 'new', priceScalePosition: 'left' }, 'managed-series-1', 'managed-series-1-left'],
])(
  'a series added with %j stands on pane %s and scale %s, and leaves nothing behind',
  (options, paneId, scaleId) => {
    const chart = desk.open();
    chart.panes.add({ id: 'below' });
    const before = JSON.stringify([chart.panes.list(), chart.priceScales.list()]);
    const line = chart.series.addLine({ ...options, id: 'mine', lastValue: {} });
    expect(chart.series.list()).toMatchObject([{ id: 'mine', paneId }]);
    expect(line.createPriceLine({ price: 3 }).options()).toMatchObject({ paneId, priceScaleId: scaleId });
    chart.setData(BARS);
    // Ends with a time that has no value yet.
    line.setData([{ time: BARS[0]!.time, value: 3 }, { time: BARS[1]!.time }]);
    desk.runFrame();
    line.remove();
    chart.setData([]);
    desk.runFrame();
    expect(JSON.stringify([chart.panes.list(), chart.priceScales.list()])).toBe(before);
    expect(chart.priceLines.list()).toEqual([]);
  },
);

test.each<[string, (chart: CanvasChart) => void]>([
  ['mutually exclusive', (chart) => chart.series.addLine({ pane: 'new', paneId: 'main' })],
  [
    'cannot be combined with a new pane',
    (chart) => chart.series.addLine({ pane: 'new', scale: 'main-right' }),
  ],
  ['requires pane: "new"', (chart) => chart.series.addLine({ priceScalePosition: 'left' })],
  ['main pane cannot be removed', (chart) => chart.panes.remove('main')],
  ['heightWeight must be a positive', (chart) => chart.panes.add({ heightWeight: 0 })],
  ['not created by chart.priceScales.add', (chart) => chart.priceScales.remove('main-right')],
  [
    'sum < 1',
    (chart) => chart.priceScales.add({ paneId: 'main', position: 'left', scaleMargins: { top: 1 } }),
  ],
  [
    'Unknown theme color at theme.colors.series.middle',
    (chart) => chart.setTheme({ colors: { series: { middle: 'red' } } as object }),
  ],
])('refuses what cannot be, and stays as it was: %s', (message, change) => {
  const chart = desk.open();
  const read = () => JSON.stringify([chart.panes.list(), chart.priceScales.list(), chart.series.list()]);
  const before = read();
  expect(() => change(chart)).toThrow(message);
  expect(read()).toBe(before);
});

test.each([
  ['percentage', '106.00%'],
  ['indexed-to-100', '206.00'],
] as const)('on a scale in the mode %s the last price is marked %s, and named as a price', (mode, label) => {
  const chart = desk.open({ priceScale: { mode, baseValue: 50 } });
  chart.setData(BARS);
  desk.runFrame();
  const texts = desk
    .paintedOn(chart, 'series')
    .flatMap(([name, text]) => (name === 'fillText' ? [text] : []));
  expect(texts).toEqual(expect.arrayContaining([label, 'K 线 103.00']));
});

test('volumes get a band of their own at the bottom of the main pane', () => {
  const chart = desk.open();
  const volumes = chart.series.addHistogram({ scale: 'overlay', valueSource: 'volume' });
  const bottomOf = (id: string) =>
    chart.priceScales.list().find((scale) => scale.id === id)?.scaleMargins.bottom;
  expect(bottomOf('main-right')).toBeGreaterThan(0.1);
  volumes.remove();
  expect([bottomOf('main-right'), bottomOf('series-1-scale')]).toEqual([0, undefined]);
});

test('a pane that was folded up or beside an enlarged one gets its height back', () => {
  const { panes } = desk.open();
  panes.add({ id: 'one', heightWeight: 3 });
  panes.add({ id: 'two' });
  const heights = () => panes.layoutBounds(1200).map(({ height }) => height);
  const before = heights();
  panes.setCollapsed('one', true);
  panes.setMaximized('two');
  expect(heights()[2]).toBeGreaterThan(800);
  const layout = panes.exportLayout();
  panes.remove('two');
  panes.add({ id: 'two' });
  panes.restoreLayout(layout);
  panes.setMaximized();
  panes.setCollapsed('one', false);
  expect(heights()).toEqual(before);
  expect(() => panes.restoreLayout({ ...layout, weights: { one: -1 } })).toThrow('positive');
  expect(heights()).toEqual(before);
  panes.setMaximized('one');
  panes.remove('two');
  panes.add({ id: 'two' });
  panes.setMaximized();
  expect(heights()).toEqual(before);
});

test('panes change places, and whoever keeps their layout hears of it', () => {
  const { panes } = desk.open();
  panes.add({ id: 'one' });
  panes.add({ id: 'two' });
  const heard = vi.fn();
  const end = panes.subscribeLayoutChange(heard);
  panes.reorder(['two', 'main', 'one']);
  expect(panes.layoutBounds(900).map(({ id }) => id)).toEqual(['two', 'main', 'one']);
  expect(heard).toHaveBeenCalledExactlyOnceWith(panes.exportLayout());
  end();
  panes.reorder(['main', 'one', 'two']);
  expect(heard).toHaveBeenCalledTimes(1);
});

test('an average in a pane of its own is written as the prices are', () => {
  const chart = desk.open({
    movingAverage: { period: 5, pane: 'secondary' },
    priceScale: { minMove: 10 },
  });
  const heard = vi.fn();
  chart.subscribePaint(heard);
  chart.setData(
    BARS.map(({ time }, at) => {
      const price = 78_000 + at * 10;
      return { time, open: price, high: price, low: price, close: price };
    }),
  );
  desk.runFrame();
  const texts = heard.mock.lastCall![0].priceTicks.map(({ text }: { text: string }) => text);
  expect(texts.filter((text: string) => !/^7\d{3}0$/.test(text))).toEqual([]);
});

test('a chart that waits says so until it has bars, then shows them in whatever form is asked for', () => {
  const chart = desk.open({ statusMessages: { loading: '加载中' } });
  const overlay = chart.container.querySelector<HTMLElement>('[data-layer=interaction]');
  const textsOn = (layer: 'series' | 'interaction') =>
    desk.paintedOn(chart, layer).flatMap(([name, text]) => (name === 'fillText' ? [text] : []));
  chart.setStatus({ kind: 'loading' });
  desk.runFrame();
  expect(textsOn('interaction')).toEqual(['加载中']);
  // Its dot moves.
  expect(desk.runFrame()).toBe(1);
  chart.setData(BARS);
  chart.setStatus({ kind: 'ready' });
  chart.setSeriesType('area');
  desk.runFrame();
  expect(overlay?.style.display).toBe('none');
  expect(textsOn('series').some((text) => String(text).startsWith('面积图'))).toBe(true);
  const ended = vi.fn();
  chart.subscribeDestroy(ended);
  chart.destroy();
  chart.destroy();
  expect(ended).toHaveBeenCalledTimes(1);
});

test('another theme also colours the studies that are there, except where somebody has chosen', async () => {
  const chart = desk.open();
  chart.setData(BARS);
  chart.studies.add({ definitionId: 'macd', plotStyles: { dea: { color: 'red' } } });
  await new Promise((resolve) => setTimeout(resolve));
  chart.setTheme({ colors: { text: { primary: '#123456' }, drawing: { line: '#654321' } } });
  desk.runFrame();
  const lines = desk
    .paintedOn(chart, 'series')
    .flatMap(([name, color]) => (name === 'strokeStyle' ? [color] : []));
  expect(lines).toEqual(expect.arrayContaining(['#123456', 'red']));
  expect(lines).not.toContain('#654321');
});

test('a feed that hands over its whole list changes only what is new', () => {
  const chart = desk.open();
  const live = [...BARS.slice(0, -1), bar(59, 104)];
  const news: string[] = [];
  chart.subscribeVisibleRangeChange(({ reason }) => news.push(reason));
  const answers = [
    chart.applyCandleDelta([], BARS),
    chart.applyCandleDelta(BARS, [...BARS]),
    chart.applyCandleDelta(BARS, live),
    chart.applyCandleDelta(live, [...live, bar(60)]),
    chart.applyCandleDelta([...live, bar(60)], BARS.slice(3)),
  ];
  expect(answers).toEqual(['reset', 'noop', 'patch', 'patch', 'reset']);
  expect(news).toEqual(['subscribe', 'set-data', 'append-data', 'set-data']);
});

test('what a feed sends and the chart refuses is reported, and the feed goes on', () => {
  let send = (_: Bar | FinancialBatchChange) => {};
  const container = document.body.appendChild(document.createElement('div'));
  const chart = createChart(container, {
    theme: { colors: COLORS },
    timeScale: { mode: 'logical' },
    dataSource: {
      initial: BARS,
      subscribe(listener) {
        send = listener;
        return () => {
          send = () => {};
        };
      },
    },
  });
  send(bar(3));
  expect(desk.errors.splice(0)).toHaveLength(1);
  send(bar(60));
  send({ kind: 'snapshot', bars: [...BARS, bar(60), bar(61)] });
  expect(chart.viewport.dataLength).toBe(62);
  send({ kind: 'replace', bars: [] });
  expect(chart.viewport.dataLength).toBe(0);
  chart.destroy();
  send(bar(70));
  expect(container.children).toHaveLength(0);
});

test('a financial chart whose first bars are refused leaves nothing behind', () => {
  const container = document.body.appendChild(document.createElement('div'));
  const dataSource = { initial: [bar(1), bar(0)] };
  expect(() => createChart(container, { theme: { colors: COLORS }, dataSource })).toThrow();
  expect(container.children).toHaveLength(0);
});

test('without a time scale of its own a financial chart keeps the hours of the stock exchanges', () => {
  const container = document.body.appendChild(document.createElement('div'));
  const chart = createChart(container, { theme: { colors: COLORS } });
  const [morning, evening] = [2, 13].map((hour) => ({ ...bar(0), time: Date.UTC(2026, 2, 2, hour) }));
  chart.setData([morning!]);
  expect(() => chart.appendData([evening!])).toThrow('within a configured trading session');
});

test('bars that leave room before them ask for older ones at once', async () => {
  const load = vi.fn(async () => []);
  const container = document.body.appendChild(document.createElement('div'));
  const chart = createChart(container, {
    theme: { colors: COLORS },
    timeScale: { mode: 'logical' },
    history: { load },
  });
  chart.setData(BARS);
  await vi.waitFor(() => expect(chart.getHistoryLoadState().status).toBe('exhausted'));
  expect(load).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ before: START }));
  chart.destroy();
});

test('older bars are asked for before the first one, and a page alone asks for no other', async () => {
  const asked: number[] = [];
  const container = document.body.appendChild(document.createElement('div'));
  const chart = createChart(container, {
    theme: { colors: COLORS },
    timeScale: { mode: 'logical' },
    history: {
      async load({ before }) {
        asked.push((before - START) / MINUTE);
        return Array.from({ length: 5 }, (_, at) => bar((before - START) / MINUTE - 5 + at));
      },
    },
  });
  chart.setData(BARS);
  chart.fitContent();
  await chart.requestMoreHistory();
  await new Promise((resolve) => setTimeout(resolve));
  expect(asked).toEqual([0]);
  // Live prices leave a page alone that is under way.
  const page = chart.requestMoreHistory();
  chart.updateData(bar(59, 104));
  expect(await page).toMatchObject({ status: 'idle' });
  expect(chart.viewport.dataAt(0).time).toBe(START - 10 * MINUTE);
});
