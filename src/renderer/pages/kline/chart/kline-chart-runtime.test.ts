// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import { MINUTE_MS } from '@/shared-core/clock';
import type { KlineSeries } from '../../../shared/candles/loader/kline-series';
import type { ChartKeepsake } from './chart-keepsake';
import { KlineChartRuntime } from './kline-chart-runtime';

const barsAt = (...minutes: number[]) =>
  minutes.map((minute) => {
    const price = 3500 + minute;
    return { timestamp: minute * MINUTE_MS, open: price, high: price, low: price, close: price };
  });
const minutes = (from: number, to: number) => Array.from({ length: to - from }, (_, index) => from + index);
const drawingsOn = (chart: ChartImp) =>
  chart.getOverlays().map(({ name, points, visible }) => [name, points[0]?.timestamp, visible]);

const series = { ticker: 'M202609', freq: '1m', tradingDay: '', symbolId: '' } as KlineSeries;

function openChart(getBars: () => ReturnType<typeof barsAt>, keepsake?: ChartKeepsake) {
  const unused = () => () => {};
  const services = {
    load: async () => ({ bars: getBars(), hours: null }),
    market: { getLatest: () => undefined, subscribeInstrument: unused },
    realtime: { subscribe: unused, getLastData: () => null },
  };
  const events = { getPriceTick: () => 1, onSettled() {}, onSnapshot() {}, onPointer() {}, onAutoScale() {} };
  return new KlineChartRuntime(document.createElement('div'), series, services, events, keepsake);
}

it('keeps drawings into another trading day, those from before its bars unseen until they are there again', async () => {
  let bars = barsAt(...minutes(0, 50));
  const runtime = openChart(() => bars);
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

it('keeps what is drawn on an indicator there, also in another view', async () => {
  const bars = barsAt(...minutes(0, 50));
  const linesOn = ({ chart }: KlineChartRuntime) =>
    chart
      .getOverlays()
      .map(({ paneId, points }) => [chart.getIndicators({ paneId })[0]?.name, points[0]?.value]);
  const runtime = openChart(() => bars);
  await vi.waitFor(() => expect(runtime.chart.getDataList()).toHaveLength(50));
  const id = runtime.chart.createIndicator('RSI')!;
  const [rsi] = runtime.chart.getIndicators({ id });
  runtime.chart.createOverlay({ name: 'priceLine', points: [{ value: 70 }], paneId: rsi?.paneId });
  runtime.setSeries({ ...series, tradingDay: '20260319' });
  expect(linesOn(runtime)).toEqual([]);
  await vi.waitFor(() => expect(linesOn(runtime)).toEqual([['RSI', 70]]));

  const next = openChart(() => bars, runtime.takeKeepsake());
  await vi.waitFor(() => expect(next.chart.getDataList()).toHaveLength(50));
  expect(linesOn(next)).toEqual([]);
  // Nobody looks at it before its indicators are there.
  expect(next.takeKeepsake().drawings).toHaveLength(1);
  next.chart.createIndicator('RSI');
  await vi.waitFor(() => expect(linesOn(next)).toEqual([['RSI', 70]]));
  for (const one of [runtime, next]) one.dispose();
});

it('writes the smallest prices out', () => {
  const runtime = openChart(() => []);
  expect(runtime.chart.getChartStore().getDecimalFold().format('0.0008')).toBe('0.0008');
  runtime.dispose();
});
