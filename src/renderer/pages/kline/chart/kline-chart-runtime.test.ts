// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import { MINUTE_MS } from '@/shared-core/clock';
import type { KlineSeries } from '../../../shared/candles/loader/kline-series';
import { KlineChartRuntime } from './kline-chart-runtime';

const barsAt = (...minutes: number[]) =>
  minutes.map((minute) => {
    const price = 3500 + minute;
    return { timestamp: minute * MINUTE_MS, open: price, high: price, low: price, close: price };
  });
const minutes = (from: number, to: number) => Array.from({ length: to - from }, (_, index) => from + index);
const drawingsOn = (chart: ChartImp) =>
  chart.getOverlays().map(({ name, points, visible }) => [name, points[0]?.timestamp, visible]);

it('keeps drawings into another trading day, those from before its bars unseen until they are there again', async () => {
  let bars = barsAt(...minutes(0, 50));
  const load = vi.fn(async () => ({ bars, hours: null }));
  const unused = () => () => {};
  const services = {
    load,
    market: { getLatest: () => undefined, subscribeInstrument: unused },
    realtime: { subscribe: unused, getLastData: () => null },
  };
  const events = { getPriceTick: () => 1, onSettled() {}, onSnapshot() {}, onPointer() {}, onAutoScale() {} };
  const series = { ticker: 'M202609', freq: '1m', tradingDay: '', symbolId: '' } as KlineSeries;
  const runtime = new KlineChartRuntime(document.createElement('div'), series, services, events);
  const show = async (change: Partial<KlineSeries>, first: number) => {
    // The next session.
    bars = barsAt(...minutes(first, 50), ...minutes(400, 410));
    runtime.setSeries({ ...series, ...change });
    await vi.waitFor(() => expect(runtime.chart.getDataList()[0]?.timestamp).toBe(first * MINUTE_MS));
    return drawingsOn(runtime.chart);
  };
  await vi.waitFor(() => expect(runtime.chart.getDataList()).toHaveLength(50));
  const early = 10 * MINUTE_MS;
  const late = 40 * MINUTE_MS;
  for (const [name, ...times] of [
    ['trendLine', early, late],
    // Its end lies five bars behind the last one.
    ['trendLine', late, 54 * MINUTE_MS],
    ['priceLine', early],
  ] as const) {
    const points = times.map((timestamp) => ({ timestamp, value: 3500 }));
    runtime.chart.createOverlay({ name, points, paneId: PaneIdConstants.CANDLE });
  }

  const drawings = (isEarlySeen: boolean) => [
    ['trendLine', early, isEarlySeen],
    ['trendLine', late, true],
    ['priceLine', early, true],
  ];
  expect(await show({ tradingDay: '20260319' }, 20)).toEqual(drawings(false));
  expect(runtime.chart.getOverlays()[1]?.points[1]?.timestamp).toBe(404 * MINUTE_MS);
  expect(await show({ tradingDay: '20260319' }, 5)).toEqual(drawings(true));
  expect(await show({ ticker: 'M202701' }, 1)).toEqual([]);
  runtime.dispose();
});
