// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it } from 'vitest';
import type { Bar } from '@/charts/candlestick/bar';
import type { ChartImp } from '@/charts/candlestick/chart';
import { drawn, openChart } from '@/charts/candlestick/testing/open-chart';
import type { KlineLoaderSnapshot, KlineSeries } from '../../../shared/candles/loader/kline-series';
import { createValueSource } from '../../../shared/candles/values/value-source';
import { followLayout } from './follow-layout';
import { bandY, type PriceScale, readPriceScale } from './price-scale';
import { type TradeViewInput, useTradeView } from './use-trade-view';

const BARS: Bar[] = Array.from({ length: 300 }, (_, at) => {
  const close = 3500 + Math.round(40 * Math.sin(at / 25));
  return { timestamp: at * 60_000, open: close, high: close + 5, low: close - 5, close };
});
const ORDER_PRICE = 3520;

let opened: ReturnType<typeof openChart>;
let chart: ChartImp;

beforeEach(async () => {
  opened = openChart(BARS);
  chart = opened.chart;
  await drawn();
});
afterEach(() => {
  cleanup();
  opened.close();
});

const latest = () => BARS.at(-1)!;

it.each<[string, () => void]>([
  ['a zoom', () => chart.zoomAtCoordinate(2, { x: 400, y: 100 })],
  ['a scroll', () => chart.scrollByDistance(400)],
  ['a new high', () => opened.push({ ...latest(), high: 3700 })],
  ['another height', () => Object.assign(opened.size, { height: 300 }) && chart.resize()],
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
  following.soon();
  await drawn();
  const before = scale!.yOf(ORDER_PRICE);
  change();
  await drawn();
  expect(scale!.yOf(ORDER_PRICE)).not.toBe(before);
  expect(scale!.yOf(ORDER_PRICE)).toBe(chart.convertToPixel({ value: ORDER_PRICE }, { absolute: true }).y);
  following.stop();
});

/** A position of rb2610, on a chart that still shows the bars of copper. */
function openPosition() {
  const [before, series] = ['cu2610', 'rb2610'].map((instrumentId) => ({ instrumentId }) as KlineSeries);
  const snapshotOf = (input?: KlineSeries, bar = latest()) =>
    ({ input, bar, quote: null }) as KlineLoaderSnapshot;
  const snapshotSource = createValueSource<KlineLoaderSnapshot | null>(snapshotOf(before));
  const isReaching = createValueSource(false);
  const summary = { instrumentId: 'rb2610', netPosition: 1, floatingProfit: 0 };
  const input: TradeViewInput = {
    chart,
    series: series!,
    snapshotSource,
    mode: 'candlestick',
    showAtmv: false,
    priceStep: 1,
    isReaching,
    getPositionSummary: () => summary,
  };
  const { result } = renderHook(() => useTradeView(input));
  const show = (bar?: Bar) => snapshotSource.publish(snapshotOf(series, bar));
  return { summary, show, isReaching, view: result.current };
}

it('shows a position at no price of the contract that was there before', async () => {
  const { summary, show, view } = openPosition();
  await act(drawn);
  expect(view.position.getSnapshot()).toBeNull();
  show();
  await act(drawn);
  const price = latest().close;
  expect(view.position.getSnapshot()).toEqual({ ...summary, price, labelPrice: price });
});

it('leaves labels where they are while the user reaches for one, even when the axis makes room', async () => {
  const { show, isReaching, view } = openPosition();
  show();
  await act(drawn);
  const placesOn = (scale: PriceScale | null, price?: number) =>
    [price, ORDER_PRICE].map((of) => bandY(scale, of));
  const labels = () => placesOn(view.labelScale.getSnapshot(), view.position.getSnapshot()?.labelPrice);
  const lines = () => placesOn(view.scale.getSnapshot(), view.position.getSnapshot()?.price);
  const before = labels();
  expect(before).toEqual(lines());

  isReaching.publish(true);
  const bar = { ...latest(), close: latest().close + 5, high: 3700 };
  opened.push(bar);
  show(bar);
  await act(drawn);
  expect(labels()).toEqual(before);
  expect(lines()).not.toEqual(before);

  isReaching.publish(false);
  await act(drawn);
  expect(labels()).toEqual(lines());
});

it.each<[string, () => void]>([
  ['zoom', () => chart.zoomAtCoordinate(2, { x: 400, y: 100 })],
  ['stretch of time', () => chart.scrollByDistance(400)],
  ['height', () => Object.assign(opened.size, { height: 300 }) && chart.resize()],
])('takes labels along to another %s from under the pointer', async (_name, change) => {
  const { show, isReaching, view } = openPosition();
  show();
  await act(drawn);
  const before = view.scale.getSnapshot();
  isReaching.publish(true);
  change();
  await act(drawn);
  expect(view.scale.getSnapshot()).not.toBe(before);
  expect(view.labelScale.getSnapshot()).toBe(view.scale.getSnapshot());
});
