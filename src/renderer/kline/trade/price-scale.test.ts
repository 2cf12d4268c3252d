// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { Bar } from '@/charts/candlestick/bar';
import type { ChartImp } from '@/charts/candlestick/chart';
import { dispose, init } from '@/charts/candlestick/init';
import { followLayout } from './follow-layout';
import { type PriceScale, readPriceScale } from './price-scale';

/**
 * One bar a minute, with closes that swing between 3460 and 3540. The first has close 3500, high
 * 3505 and low 3495.
 */
const BARS: Bar[] = Array.from({ length: 300 }, (_, at) => {
  const close = 3500 + Math.round(40 * Math.sin(at / 25));
  return { timestamp: at * 60_000, open: close, high: close + 5, low: close - 5, close };
});
/**
 * Lies within the swing of the closes.
 */
const ORDER_PRICE = 3520;

let chart: ChartImp;
let push: (bar: Bar) => void;
/**
 * The mocked getters read this object at each call, so a case can change the height and then call
 * `resize`.
 */
const size = { width: 800, height: 426 };
/** The next one after the layout, which waits for the end of the running script. */
const frame = async () => {
  // These turns let pending promise callbacks ask for their frames first. Frame callbacks run in
  // the order in which they were requested, so the one below resolves after those.
  for (let turn = 0; turn < 4; turn++) await Promise.resolve();
  await new Promise((resolve) => requestAnimationFrame(resolve));
};

beforeEach(async () => {
  // happy-dom does no layout, so without these getters the container would have no size to draw
  // in.
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockImplementation(() => size.width);
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockImplementation(() => size.height);
  const container = document.createElement('div');
  document.body.append(container);
  chart = init(container)!;
  chart.setDataLoader({
    // Only the first load yields bars; an empty answer to other requests keeps the series at these
    // 300.
    getBars: ({ type, callback }) => callback(type === 'init' ? [...BARS] : []),
    subscribeBar: ({ callback }) => {
      // Kept so that a case can send a live bar later.
      push = callback;
    },
  });
  chart.setSymbol({ ticker: 'rb2605', pricePrecision: 0 });
  chart.setPeriod({ type: 'minute', span: 1 });
  await frame();
});
afterEach(() => {
  dispose(chart);
  vi.restoreAllMocks();
});

const latest = () => BARS.at(-1)!;

// Each change must move the price on the screen. The new high, for one, keeps the timestamp of the
// last bar and lifts its high from 3482 to 3700, far above the 3545 that the others reach.
it.each<[string, () => void]>([
  ['a zoom', () => chart.zoomAtCoordinate(2, { x: 400, y: 100 })],
  ['a scroll', () => chart.scrollByDistance(400)],
  ['a new high', () => push({ ...latest(), high: 3700 })],
  ['another height', () => Object.assign(size, { height: 300 }) && chart.resize()],
  ['a pane below', () => void chart.createIndicator('MACD')],
  [
    'more room on the axis',
    () => chart.overrideYAxis({ paneId: 'candle_pane', gap: { top: 0.4, bottom: 0.4 } }),
  ],
])('a price has its place in the very frame that shows %s', async (_name, change) => {
  let scale: PriceScale | null = null;
  const following = followLayout(chart, () => {
    scale = readPriceScale(chart);
  });
  // Gives a first scale, so that there is a place to compare with before the change.
  following.soon();
  await frame();
  const before = scale!.yOf(ORDER_PRICE);
  change();
  await frame();
  // Guards the next check: a change that left the price where it was would prove nothing about a
  // stale scale.
  expect(scale!.yOf(ORDER_PRICE)).not.toBe(before);
  expect(scale!.yOf(ORDER_PRICE)).toBe(chart.convertToPixel({ value: ORDER_PRICE }, { absolute: true }).y);
  following.stop();
});
