import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { QueryClient } from '@tanstack/react-query';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { Bar } from '@/charts/candlestick/bar';
import { tradingViewApi } from '@/http/charts/chart-api';
import { initApiClient } from '@/http/client/api-client';
import { market } from '@/local-market/gateway/testing/contracts';
import { openStream } from '@/local-market/service/live/streams';
import { type LocalService, startLocalService } from '@/local-market/service/local-service';
import { CHART_FREQS, type ChartFreq } from '@/shared-core/calendar/chart-timeframes';
import { MINUTE_MS, parseTime, SECOND_MS } from '@/shared-core/clock';
import type { StreamRecord } from '@/shared-realtime/subscription-filter';
import { createKlineLoader } from '../../../shared/candles/loader/kline-loader';
import type { KlineSeries } from '../../../shared/candles/loader/kline-series';
import { loadHistory } from '../../../shared/candles/loader/load-history';
import { getChartQueryRange } from '../../../shared/candles/settings/chart-periods';
import { MarketDataBus } from '../../../shared/trading/quotes/market-data-bus';
import { seriesOf } from './chart-symbol';
import { ZentDatafeed } from './datafeed';
import { searchSymbols } from './symbol-search';

/** The chart against the simulated service. */

let dataFolder: string;
let service: LocalService;
let latest: StreamRecord | null;
let listeners: Set<(record: StreamRecord) => void>;
let datafeed: ZentDatafeed;

beforeAll(async () => {
  dataFolder = mkdtempSync(join(tmpdir(), 'advanced-chart-'));
  service = await startLocalService({ dataFolder, deliverSms() {} });
  initApiClient({
    baseURL: `${service.webOrigin}/api`,
    getAuthToken: () => null,
    getClientId: () => 'chart',
  });
});
afterAll(async () => {
  await service.close();
  rmSync(dataFolder, { recursive: true });
});
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  latest = null;
  listeners = new Set();
  const subscribe = (_source: unknown, _filter: unknown, listener: (record: StreamRecord) => void) => {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  };
  const unused = () => () => {};
  datafeed = new ZentDatafeed({
    bus: new MarketDataBus(),
    realtime: {
      subscribe,
      getLastData: () => latest,
      unsubscribe() {},
      subscribeTopic: unused,
      onLinked: unused,
      onLinkLost: unused,
    },
    queries: new QueryClient(),
    instrumentOf: () => '',
  });
});
afterEach(() => vi.useRealTimers());

const setClock = (time: string) => vi.setSystemTime(parseTime(time)!);
const open = async (symbol: string, freq: ChartFreq) =>
  seriesOf(await datafeed.resolveSymbol(symbol), symbol, freq);

const klineSeries = (series: KlineSeries): KlineSeries => ({
  ...series,
  range: getChartQueryRange(series.freq === '1m' ? '1D' : series.freq === '1D' ? '1Y' : '1W'),
  tradingDay: market.tradingDayAt(Date.now(), market.product('M')!),
});

test.each(['2026-12-08 10:35', '2026-12-08 21:05', '2026-12-13 12:00', '2026-12-14 09:05'])(
  'at %s all bars are those of the K-line chart, at every period',
  async (time) => {
    setClock(time);
    for (const freq of CHART_FREQS) {
      const series = await open('M2705', freq);
      const { bars } = await datafeed.load(series);
      const known = (await loadHistory(klineSeries(series), tradingViewApi.getSymbol)).bars;
      const from = Math.max(bars[0]!.timestamp, known[0]!.timestamp);
      const since = (list: readonly Bar[]) =>
        list.filter(({ timestamp }) => timestamp > from).map(({ atmv: _, ...bar }) => bar);
      expect(since(bars).length).toBeGreaterThan(10);
      expect(since(bars)).toEqual(since(known));
    }
  },
);

test.each<[string, ChartFreq, string, string]>([
  ['a weekend', '1m', '2026-12-14 09:01', '2026-12-11 23:00'],
  ['the New Year holiday', '5m', '2026-02-24 09:05', '2026-02-13 15:00'],
])('history goes on behind %s', async (_name, freq, first, last) => {
  setClock('2026-12-14 10:00');
  const series = await open(freq === '5m' ? 'M2609' : 'M2705', freq);
  const older = await datafeed.loadOlder(series, parseTime(first)!);
  expect(older.at(-1)?.timestamp).toBe(parseTime(last));
});

/** Follows the service's quotes up to a moment, of which only every so many seconds one comes. */
async function follow(series: KlineSeries, until: string, every = 1) {
  const { loader, stop } = createKlineLoader(
    () => series,
    datafeed,
    () => {},
  );
  const bars: Bar[] = [];
  const shown = {
    symbol: { ticker: '', pricePrecision: 0, volumePrecision: 0 },
    period: { type: 'minute', span: 1 },
  } as const;
  await new Promise<void>((resolve) => {
    loader.getBars({
      ...shown,
      type: 'init',
      timestamp: null,
      callback(loaded) {
        bars.push(...loaded);
        resolve();
      },
    });
  });
  loader.subscribeBar?.({
    ...shown,
    callback(bar) {
      const held = bars.findLastIndex(({ timestamp }) => timestamp === bar.timestamp);
      if (held < 0) bars.push(bar);
      else bars[held] = bar;
    },
  });
  const view = () => ({ market, at: Date.now() });
  const stream = openStream(view(), { source: 'dataview', fields: { instr: 'FUT_DCE_M:202705' } })!;
  for (const end = parseTime(until)!; Date.now() < end; ) {
    await vi.advanceTimersByTimeAsync(every * SECOND_MS);
    const message = stream.read(view(), Date.now() - SECOND_MS) as { d: StreamRecord } | undefined;
    if (!message) continue;
    latest = message.d;
    for (const listener of listeners) listener(message.d);
  }
  return { bars, stop };
}

test("bars of the service's rare quotes are the history's, seconds after their end", async () => {
  setClock('2026-12-10 10:03:20');
  const series = await open('M2705', '1m');
  const { bars, stop } = await follow(series, '2026-12-10 10:06:20');
  const wanted = async () =>
    (await datafeed.load(series)).bars.filter(({ timestamp }) => timestamp < Date.now());
  await vi.waitFor(async () => expect(bars.slice(-4, -1)).toEqual((await wanted()).slice(-3)));
  expect(bars.at(-1)?.timestamp).toBe(Math.ceil(Date.now() / MINUTE_MS) * MINUTE_MS);
  stop();
});

test("the day's bar reaches from its lowest to its highest price, though no quote came of them", async () => {
  setClock('2026-12-10 21:00:20');
  const series = await open('M2705', '1D');
  const { bars, stop } = await follow(series, '2026-12-10 21:20', 20);
  const pricesOf = ({ timestamp, open, high, low, close }: Bar) => ({ timestamp, open, high, low, close });
  const reloaded = (await datafeed.load(series)).bars;
  expect(pricesOf(bars.at(-1)!)).toEqual(pricesOf(reloaded.at(-1)!));
  stop();
});

test('the search offers options of all futures exchanges, and no funds where they cannot be traded', async () => {
  setClock('2026-12-10 10:00');
  const query = { text: '', exchange: '', type: 'option', ctpCatalogOnly: true };
  const options = await searchSymbols(query);
  expect(options).toHaveLength(50);
  expect(options.some(({ exchange }) => exchange === 'SHSE' || exchange === 'SZSE')).toBe(false);
  expect(await searchSymbols({ ...query, exchange: 'SZSE' })).toEqual([]);
  await expect(datafeed.resolveSymbol('  ')).rejects.toThrow('品种名称不能为空');
});

test('the search puts first the contract, or a contract of the product, whose code is typed', async () => {
  setClock('2026-12-10 10:00');
  const firstFor = async (text: string) =>
    (await searchSymbols({ text, exchange: '', type: '', ctpCatalogOnly: false }))[0]?.ticker ?? '';
  // Many other codes hold these letters.
  for (const code of ['C', 'M', 'A', 'I']) {
    const contract = await firstFor(code.toLowerCase());
    expect(contract).toMatch(new RegExp(`^${code}\\d{4}$`));
    expect(await firstFor(`${code.toLowerCase()}2705`)).toBe(`${code}2705`);
  }
});
