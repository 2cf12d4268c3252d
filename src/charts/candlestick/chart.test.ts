// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { Bar } from './bar';
import type { ChartImp } from './chart';
import { dispose, init } from './init';
import { laidOut, openChart } from './testing/open-chart';

const BARS: Bar[] = Array.from({ length: 100 }, (_, at) => ({
  timestamp: at * 60_000,
  open: 100,
  high: 110,
  low: 90,
  close: 105,
}));

let opened: ReturnType<typeof openChart>;
let chart: ChartImp;

beforeEach(async () => {
  opened = openChart(BARS);
  chart = opened.chart;
  await laidOut();
});
afterEach(() => opened.close());

const axis = () => chart.getYAxes({})[0]!;

test('an element holds one chart, and a new one after it was disposed of', () => {
  const { container } = opened;
  expect(init(container)).toBe(chart);
  dispose(container);
  expect(container.children).toHaveLength(0);
  const next = init(container)!;
  expect(next.id).not.toBe(chart.id);
  dispose(next);
});

test('prices become pixels and back, with room above and below the bars', () => {
  expect(axis().getRange()).toMatchObject({ from: 88, to: 114 });
  expect(chart.convertToPixel({ value: 114 })).toEqual({ y: 0 });
  expect(chart.convertToPixel([{ value: 88 }])).toEqual([{ y: 400 }]);
  expect(chart.convertFromPixel({ y: 200 }).value).toBe(101);
  expect(chart.convertToPixel({ value: 100 }, { paneId: 'x_axis_pane' })).toEqual({});
});

test('the line of the last price stands on it wherever the axis shows it', () => {
  const levelOf = (price: number) =>
    chart.getDrawPaneById('candle_pane')?.getYAxisComponentById()?.convertToNicePixel(price);
  expect([113, 89, 200, 10].map(levelOf)).toEqual([15, 385, 20, 392]);
});

test('tells once in the next frame that prices have other places, with the new ones', async () => {
  const places: (number | undefined)[] = [];
  const frame = () => new Promise((resolve) => requestAnimationFrame(resolve));
  await frame();
  chart.subscribeAction('onLayout', () => places.push(chart.convertToPixel({ value: 110 }).y));
  opened.push({ ...BARS[99]!, high: 190 });
  opened.push({ ...BARS[99]!, high: 210 });
  expect(places).toEqual([]);
  await laidOut();
  await frame();
  expect(places).toEqual([Math.round(400 - ((110 - 78) / 156) * 400)]);
});

test('a price axis fixed by hand follows the bars again with another symbol', async () => {
  axis().setRange({ ...axis().getRange(), from: 0, to: 10, realFrom: 0, realTo: 10 });
  opened.push({ ...BARS[99]!, close: 106 });
  await laidOut();
  expect(axis().getRange().to).toBe(10);
  chart.setSymbol({ ticker: 'rb2605' });
  await laidOut();
  expect(axis().getRange().to).toBe(114);
});

test('an axis made by hand can be removed, that of the candles cannot', () => {
  const id = chart.createYAxis({ position: 'left' })!;
  expect(chart.createYAxis({ id })).toBe(id);
  expect(chart.getYAxes({ paneId: 'candle_pane' })).toHaveLength(2);
  expect(chart.removeYAxis({ id })).toBe(true);
  expect(chart.removeYAxis({ id: axis().id })).toBe(false);
  expect(chart.removeYAxis({})).toBe(false);
  expect(chart.createYAxis({ paneId: 'x_axis_pane' })).toBeNull();
});

test('on a percentage axis the first bar in sight stands at 0', async () => {
  chart.overrideYAxis({ name: 'percentage' });
  await laidOut();
  const { displayFrom, displayTo } = axis().getRange();
  expect([displayFrom, displayTo].map((value) => value.toFixed(2))).toEqual(['-16.19', '8.57']);
});

test('so it does when the axis was scaled by hand and the bars moved on', async () => {
  opened.close();
  opened = openChart(BARS.map((bar, at) => ({ ...bar, close: 90 + at / 5 })));
  chart = opened.chart;
  chart.overrideYAxis({ name: 'percentage' });
  await laidOut();
  axis().setRange(axis().getRange());
  const { from, to } = axis().getRange();
  chart.scrollToDataIndex(80);
  await laidOut();
  const [first] = barsInView();
  const level = axis().convertToPixel(90 + first! / 5);
  expect(axis().getTicks()).toContainEqual(expect.objectContaining({ text: '0.00%', coord: level }));
  expect(axis().getRange()).toMatchObject({ from, to });
});

test('no two levels of a percentage axis read alike', async () => {
  opened.close();
  opened = openChart(BARS.map((bar) => ({ ...bar, open: 100, high: 100.02, low: 99.99, close: 100 })));
  chart = opened.chart;
  chart.overrideYAxis({ name: 'percentage' });
  await laidOut();
  expect(
    axis()
      .getTicks()
      .map(({ text }) => text),
  ).toEqual(['-0.01%', '0.00%', '0.01%', '0.02%']);
});

test('a logarithmic axis shows no more than the bars need, however coarse the price steps', async () => {
  opened.close();
  opened = openChart(BARS.map((bar) => ({ ...bar, low: 99, high: 106 })));
  chart = opened.chart;
  chart.overrideYAxis({ name: 'logarithm' });
  await laidOut();
  const { from, to } = axis().getRange();
  expect([from, to].map((value) => value.toFixed(1))).toEqual(['98.3', '107.5']);
});

test.each(['MA', 'SMA', 'BOLL', 'SAR', 'BBI'])(
  '%s whose periods were all emptied leaves the prices their room',
  async (name) => {
    chart.createIndicator({ name, paneId: 'candle_pane', calcParams: [] }, true);
    await laidOut();
    expect(axis().getRange().from).toBeGreaterThan(80);
  },
);

/** The bars whose middles are on the screen, by their places in the list. */
function barsInView(): number[] {
  const { width } = chart.getSize('candle_pane', 'main')!;
  const placeOf = (dataIndex: number) => chart.convertToPixel({ dataIndex }).x!;
  return BARS.map((_, index) => index).filter((index) => placeOf(index) > 0 && placeOf(index) < width);
}

test('moves and zooms to a time, and back to the newest bar', () => {
  chart.setBarSpace(20);
  chart.scrollToTimestamp(BARS[60]!.timestamp);
  expect(barsInView().at(-1)).toBe(60);
  const placeOf = (dataIndex: number) => chart.convertToPixel({ dataIndex }).x;
  const before = placeOf(50);
  chart.zoomAtTimestamp(1.5, BARS[50]!.timestamp);
  expect([chart.getBarSpace().bar, placeOf(50)]).toEqual([30, before]);
  chart.scrollToRealTime();
  expect(barsInView().at(-1)).toBe(99);
  expect(chart.getOffsetRightDistance()).toBeCloseTo(80);

  chart.setZoomAnchor('last_bar');
  const newest = placeOf(99);
  chart.zoomAtCoordinate(0.5, { x: 0, y: 0 });
  expect([chart.getBarSpace().bar, placeOf(99)]).toEqual([15, newest]);
  chart.setZoomEnabled(false);
  chart.zoomAtCoordinate(2);
  expect(chart.getBarSpace().bar).toBe(15);
});

test('keeps as many bars in view as were asked for', () => {
  chart.setLeftMinVisibleBarCount(5);
  chart.setRightMinVisibleBarCount(8);
  chart.scrollByDistance(-1e6);
  expect(barsInView()).toEqual([95, 96, 97, 98, 99]);
  chart.scrollByDistance(1e6);
  expect(barsInView()).toEqual([0, 1, 2, 3, 4, 5, 6, 7]);
});
