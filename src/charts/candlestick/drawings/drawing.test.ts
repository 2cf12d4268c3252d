// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Bar } from '../bar';
import type { ChartImp } from '../chart';
import { drawn, openChart } from '../testing/open-chart';

const bar = (at: number): Bar => ({ timestamp: at * 60_000, open: 100, high: 110, low: 90, close: 105 });
const BARS = Array.from({ length: 100 }, (_, at) => bar(at));

let opened: ReturnType<typeof openChart>;
let chart: ChartImp;

/** Whatever is drawn can be hit, though this browser shows nothing. */
const canvas = new Proxy(
  { getTransform: () => ({ a: 1, e: 0, f: 0 }), measureText: (text: string) => ({ width: text.length * 6 }) },
  { get: (known, key) => known[key as keyof typeof known] ?? (() => {}), set: () => true },
);

beforeEach(async () => {
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(canvas as never);
  opened = openChart(BARS);
  chart = opened.chart;
  await drawn();
});
afterEach(() => opened.close());

const act = (type: string, [clientX, clientY]: Place, button = 0) =>
  chart
    .getDom()!
    .dispatchEvent(new PointerEvent(type, { clientX, clientY, button, pointerId: 1, pointerType: 'mouse' }));
type Place = [x: number, y: number];
const click = (at: Place) => {
  for (const type of ['pointermove', 'pointerdown', 'pointerup']) act(type, at);
};
const drag = (from: Place, ...places: Place[]) => {
  act('pointermove', from);
  act('pointerdown', from);
  for (const place of places) act('pointermove', place);
  act('pointerup', places.at(-1) ?? from);
};
const rightClick = (at: Place) => act('contextmenu', at);
const placeOf = (dataIndex: number, value: number): Place => {
  const { x = 0, y = 0 } = chart.convertToPixel({ dataIndex, value });
  return [x, y];
};
const points = (at = 0) => chart.getOverlays()[at]?.points;

test('a trend line rests on the prices it was drawn to, whatever bars come before and after', async () => {
  const end = vi.fn();
  chart.createOverlay({ name: 'trendLine', onDrawEnd: end });
  click(placeOf(50, 91));
  act('pointermove', placeOf(60, 100));
  expect(end).not.toHaveBeenCalled();
  click(placeOf(70, 109));
  expect(end).toHaveBeenCalledTimes(1);
  const placed = [
    { timestamp: 3_000_000, dataIndex: 50, value: 90 },
    { timestamp: 4_200_000, dataIndex: 70, value: 110 },
  ];
  expect(points()).toEqual(placed);

  chart.scrollToDataIndex(72);
  opened.addOlder([bar(-2), bar(-1)]);
  opened.push(bar(100));
  await drawn();
  // The line is where its bars now are: it can be taken there.
  const middle = placeOf(62, 100);
  drag(middle, [middle[0], middle[1] + 20], [middle[0] + chart.getBarSpace().bar * 3, middle[1]]);
  expect(points()).toEqual([
    { timestamp: 3_180_000, dataIndex: 55, value: 90 },
    { timestamp: 4_380_000, dataIndex: 75, value: 110 },
  ]);
});

test('what is drawn ahead of the bars keeps its distance over a break', async () => {
  chart.createOverlay({
    name: 'trendLine',
    points: [{ timestamp: 90 * 60_000 }, { timestamp: 103 * 60_000 }],
  });
  opened.push(bar(200));
  expect(points()).toEqual([{ timestamp: 90 * 60_000 }, { timestamp: 203 * 60_000, dataIndex: 103 }]);
});

test('selected by a click, let go beside it, removed by a right click', async () => {
  const told: string[] = [];
  const tell = (name: string) => () => told.push(name);
  const callbacks = {
    onSelected: tell('selected'),
    onDeselected: tell('deselected'),
    onRemoved: tell('removed'),
  };
  chart.createOverlay({
    name: 'priceLine',
    points: [{ dataIndex: 50, value: 100 }],
    lock: true,
    ...callbacks,
  });
  await drawn();
  click(placeOf(60, 100));
  click(placeOf(60, 96));
  const line = placeOf(60, 100);
  drag(line, [line[0], line[1] + 30]);
  expect(points()).toEqual([{ dataIndex: 50, value: 100 }]);
  rightClick(line);
  expect(told).toEqual(['selected', 'deselected', 'removed']);
  expect(chart.getOverlays()).toEqual([]);
});

test('a stroke follows the pressed pointer between the bars; the chart stays', async () => {
  const before = chart.getVisibleRange();
  chart.createOverlay('brush');
  const [x, y] = placeOf(60, 100);
  drag([x, y], [x + 3, y + 9], [x + 17, y + 20]);
  expect(chart.getVisibleRange()).toEqual(before);
  expect(points()?.map(({ dataIndex }) => dataIndex)).toEqual(
    [60, 60.3, 61.7].map((at) => expect.closeTo(at, 0)),
  );
  expect(chart.getChartStore().isOverlayDrawing()).toBe(false);
});

test('points are placed among the bars of one pane alone, and a right click gives up', () => {
  chart.createIndicator('MACD');
  chart.createOverlay('trendLine');
  click([795, 100]);
  click([300, 420]);
  expect(chart.getChartStore().getProgressOverlayInfo()?.overlay.isStart()).toBe(true);
  rightClick([300, 100]);
  expect(chart.getOverlays()).toEqual([]);
  expect(chart.createOverlay('unknown')).toBeNull();
});

test('what is drawn on an indicator goes with it', () => {
  const id = chart.createIndicator('MACD')!;
  const [indicator] = chart.getIndicators({ id });
  const points = [{ dataIndex: 50, value: 100 }];
  const kept = chart.createOverlay({ name: 'priceLine', points });
  const onRemoved = vi.fn();
  chart.createOverlay({ name: 'priceLine', points, paneId: indicator?.paneId, onRemoved });
  chart.removeIndicator({ id });
  expect(chart.getOverlays().map((overlay) => overlay.id)).toEqual([kept]);
  expect(onRemoved).toHaveBeenCalledOnce();
});

test('a stroke goes into the pane under the pointer, unless another was chosen for it', async () => {
  chart.createIndicator('MACD');
  await drawn();
  const drawBelow = (paneId?: string) => {
    chart.createOverlay({ name: 'brush', paneId });
    drag([300, 350], [320, 360]);
    const [stroke] = chart.getOverlays();
    const drawnOn = stroke?.isDrawing() ? null : stroke?.paneId;
    chart.removeOverlay();
    return drawnOn;
  };
  expect(drawBelow('candle_pane')).toBeNull();
  expect(drawBelow()).toMatch(/^indicator_pane_/);
});

test.each([
  ['priceLine', [{ dataIndex: 1, value: 12_345 }], ['12,345']],
  [
    'fibonacciLine',
    [
      { dataIndex: 1, value: 100 },
      { dataIndex: 9, value: 200 },
    ],
    ['100 (100.0%)', '121 (78.6%)', '138 (61.8%)', '150 (50.0%)', '162 (38.2%)', '176 (23.6%)', '200 (0.0%)'],
  ],
])('%s says which prices it marks', (name, given, texts) => {
  chart.createOverlay({ name, points: given });
  const [overlay] = chart.getOverlays();
  const coordinates = given.map(({ value }, x) => ({ x, y: value }));
  const bounding = chart.getSize('candle_pane', 'main')!;
  const figures = overlay!.createPointFigures!({
    chart,
    overlay: overlay!,
    coordinates,
    bounding,
    xAxis: chart.getXAxis(),
    yAxis: chart.getYAxes({})[0]!,
  });
  const labels = [figures].flat().find(({ type }) => type === 'text');
  expect([labels?.attrs].flat().map((attrs) => (attrs as { text: string }).text)).toEqual(texts);
  expect(labels?.ignoreEvent).toBe(true);
});

test('a retracement marks its prices where a logarithmic scale has them', async () => {
  opened.push({ ...bar(99), low: 10, high: 1000 });
  chart.overrideYAxis({ name: 'logarithm' });
  const onSelected = vi.fn();
  const points = [
    { dataIndex: 1, value: 10 },
    { dataIndex: 9, value: 1000 },
  ];
  chart.createOverlay({ name: 'fibonacciLine', points, onSelected });
  await drawn();
  click(placeOf(50, 505));
  expect(onSelected).toHaveBeenCalledOnce();
});
