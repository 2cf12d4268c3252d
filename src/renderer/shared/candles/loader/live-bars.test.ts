import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { Bar } from '@/charts/candlestick/bar';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { chartApi, tradingViewApi } from '@/http/charts/chart-api';
import { initApiClient } from '@/http/client/api-client';
import { tickRow } from '@/local-market/gateway/messages/tick-row';
import { future, market, option, quotes } from '@/local-market/gateway/testing/contracts';
import { type LocalService, startLocalService } from '@/local-market/service/local-service';
import { mapMarketData } from '@/main/trading/mapping/map-market-data';
import { MarketDataBus } from '@/renderer/shared/trading/quotes/market-data-bus';
import type { ChartFreq } from '@/shared-core/calendar/chart-timeframes';
import { MINUTE_MS, parseTime } from '@/shared-core/clock';
import { getChartQueryRange } from '../settings/chart-periods';
import { createKlineLoader } from './kline-loader';
import type { KlineLoaderSnapshot, KlineSeries } from './kline-series';
import { loadHistory } from './load-history';

/** Live bars against the same bars from the service, both from the simulated market. */

const meal = future('m2705');
let dataFolder: string;
let service: LocalService;
let bus: MarketDataBus;

beforeAll(async () => {
  dataFolder = mkdtempSync(join(tmpdir(), 'kline-'));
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
  vi.useFakeTimers({ toFake: ['Date'] });
  bus = new MarketDataBus();
});
afterEach(() => {
  bus.dispose();
  vi.useRealTimers();
});

const setClock = (time: string) => vi.setSystemTime(parseTime(time)!);
const load = (series: KlineSeries) => loadHistory(series, tradingViewApi.getSymbol);

const seriesNow = (freq: ChartFreq, changes: Partial<KlineSeries> = {}): KlineSeries => ({
  ticker: 'M202705',
  atmvTicker: 'M202705',
  freq,
  range: getChartQueryRange(freq === '1m' ? '1D' : freq === '1D' ? '1Y' : '1W'),
  tradingDay: market.tradingDayAt(Date.now(), meal.product),
  hasNightTrading: true,
  hideVolume: false,
  exchange: 'DCE',
  instrumentId: meal.id,
  symbolId: '',
  exp: '202705',
  pricePrecision: 0,
  ...changes,
});

const sendQuote = (changes: Partial<MarketTick> = {}) =>
  bus.publishBatch([{ ...mapMarketData(tickRow(meal, quotes.of(meal, Date.now())))!, ...changes }]);

/** Lets the market go on with a quote every half second, as an exchange sends them. */
function watchUntil(time: string, changes?: Partial<MarketTick>): void {
  for (const end = parseTime(time)!; Date.now() < end; vi.setSystemTime(Date.now() + 500)) sendQuote(changes);
  sendQuote(changes);
}

/** A chart's list of bars, as the engine keeps it. */
async function openChart(series: KlineSeries, firstLoad = load) {
  const bars: Bar[] = [];
  const snapshots: KlineLoaderSnapshot[] = [];
  const services = {
    load: vi.fn(load).mockImplementationOnce(firstLoad),
    market: bus,
    realtime: { subscribe: () => () => {}, getLastData: () => null },
  };
  const { loader, stop, refresh } = createKlineLoader(
    () => series,
    services,
    (snapshot) => snapshots.push(snapshot),
  );
  const shown = {
    symbol: { ticker: series.ticker, pricePrecision: 0, volumePrecision: 0 },
    period: { type: 'minute', span: 1 },
  } as const;
  await new Promise<void>((resolve) => {
    loader.getBars({
      ...shown,
      type: 'init',
      timestamp: null,
      callback: (loaded) => {
        bars.push(...loaded);
        resolve();
      },
    });
  });
  loader.subscribeBar?.({
    ...shown,
    callback: (bar) => {
      const held = bars.findLastIndex(({ timestamp }) => timestamp === bar.timestamp);
      if (held < 0) bars.push(bar);
      else bars[held] = bar;
    },
  });
  return { bars, snapshots, services, refresh, stop };
}

const withoutVolatility = (bars: readonly Bar[]) => bars.map(({ atmv: _, ...bar }) => bar);

async function expectSameAfterReload(bars: readonly Bar[], series: KlineSeries) {
  const { bars: reloaded } = await load(series);
  const from = reloaded.findIndex(({ timestamp }) => timestamp === bars[0]?.timestamp);
  expect(withoutVolatility(bars).slice(-5)).toEqual(withoutVolatility(reloaded.slice(from)).slice(-5));
  expect(bars.length).toBe(reloaded.length - from);
}

test.each<[ChartFreq, string, string]>([
  ['1m', '2026-12-10 10:03:20', '2026-12-10 10:05:40'],
  ['5m', '2026-12-10 10:03:20', '2026-12-10 10:12:40'],
  ['15m', '2026-12-10 10:03:20', '2026-12-10 10:32:00'],
  ['30m', '2026-12-10 10:03:20', '2026-12-10 10:32:00'],
  ['1h', '2026-12-10 10:13:20', '2026-12-10 10:32:00'],
  ['1D', '2026-12-10 14:58:00', '2026-12-10 15:01:00'],
  ['1m', '2026-12-10 14:58:10', '2026-12-10 15:02:00'],
])('%s bars watched from %s to %s are those of the service', async (freq, from, to) => {
  setClock(from);
  const series = seriesNow(freq);
  const { bars, stop } = await openChart(series);
  watchUntil(to);
  await expectSameAfterReload(bars, series);
  stop();
});

test('a quote without a trade opens no bar', async () => {
  const contract = option('m2705-C-2900');
  setClock('2026-12-10 10:31:20');
  const names = { ticker: 'M2705C2900', atmvTicker: '', instrumentId: contract.id };
  const series = seriesNow('1m', names);
  const { bars, stop } = await openChart(series);
  const before = bars.length;
  for (const end = parseTime('2026-12-10 11:20')!; Date.now() < end; vi.setSystemTime(Date.now() + 500))
    bus.publishBatch([mapMarketData(tickRow(contract, quotes.of(contract, Date.now())))!]);
  // Several trades can lie between two quotes: only the history knows the first of them.
  const tradedIn = (list: readonly Bar[]) =>
    list
      .slice(before - 1)
      .map(({ timestamp, high, low, close, volume }) => [timestamp, high, low, close, volume]);
  expect(tradedIn(bars)).toEqual(tradedIn((await load(series)).bars));
  stop();
});

test("a day's bar begins with its first trade, not with the price before it", async () => {
  const contract = future('sn2703');
  setClock('2026-12-10 21:00:00');
  const names = { ticker: 'SN202703', exchange: 'SHFE', instrumentId: contract.id };
  const series = seriesNow('1D', { ...names, atmvTicker: '', tradingDay: '20261211' });
  const { bars, stop } = await openChart(series);
  for (const end = parseTime('2026-12-10 21:05')!; Date.now() < end; vi.setSystemTime(Date.now() + 500))
    bus.publishBatch([mapMarketData(tickRow(contract, quotes.of(contract, Date.now())))!]);
  await expectSameAfterReload(bars, series);
  stop();
});

test('the volume of a new trading day is counted from its first lot, also when the chart was opened before', async () => {
  setClock('2026-12-10 20:59:00');
  const series = seriesNow('1m', { tradingDay: '20261211' });
  const { bars, stop } = await openChart(series);
  watchUntil('2026-12-10 21:01:30');
  await expectSameAfterReload(bars, series);
  stop();
});

test('a night counts for its trading day, though its quotes carry the date of the evening', async () => {
  setClock('2026-12-10 21:10:20');
  const series = seriesNow('1m', { tradingDay: '20261211' });
  const { bars, stop } = await openChart(series);
  watchUntil('2026-12-10 21:13:30', { tradingDay: '20261210' });
  await expectSameAfterReload(bars, series);
  stop();
});

test('a day has no bar before it has begun, though the trading system speaks of it already', async () => {
  setClock('2026-12-10 20:58:00');
  const series = seriesNow('1D', { tradingDay: '20261211' });
  const { bars, stop } = await openChart(series);
  sendQuote();
  expect(bars.at(-1)?.timestamp).toBe(Date.UTC(2026, 11, 10));
  // The service may file the day away later, and until then tell it as the last bar alone.
  const { getKlineHistory } = chartApi;
  vi.spyOn(chartApi, 'getKlineHistory').mockImplementationOnce(async (...request) => {
    const { data } = await getKlineHistory(...request);
    return { data: data.slice(0, -1) };
  });
  await expectSameAfterReload(bars, series);
  watchUntil('2026-12-10 21:01:30');
  expect(bars.at(-1)?.timestamp).toBe(Date.UTC(2026, 11, 11));
  await expectSameAfterReload(bars, series);
  stop();
});

test.each<[string, () => void]>([
  ['a lost link', () => bus.clear()],
  ['quotes that fail to come', () => {}],
])('%s leaves no hole', async (_case, lose) => {
  setClock('2026-12-10 10:03:20');
  const series = seriesNow('1m');
  const { bars, snapshots, services, stop } = await openChart(series);
  watchUntil('2026-12-10 10:03:40');
  lose();
  setClock('2026-12-10 10:07:10');
  services.load.mockRejectedValueOnce(new Error('no service'));
  sendQuote();
  await vi.waitFor(() => expect(snapshots.at(-1)?.error).toBe('no service'));
  // Meanwhile the chart trades at the prices of now.
  setClock('2026-12-10 10:07:12');
  sendQuote();
  expect(snapshots.at(-1)).toMatchObject({ error: 'no service', quote: { updateTime: '10:07:12' } });
  setClock('2026-12-10 10:07:14');
  sendQuote();
  await vi.waitFor(() => expect(snapshots.at(-1)?.error).toBeNull());
  watchUntil('2026-12-10 10:08:20');
  await expectSameAfterReload(bars, series);
  stop();
});

test.each([false, true])(
  'a period that ends before a slow answer is whole (fetched anew: %s)',
  async (isAnew) => {
    const answerSlowly = async (wanted: KlineSeries) => {
      const history = await load(wanted);
      watchUntil('2026-12-10 10:04:08');
      return history;
    };
    setClock('2026-12-10 10:03:45');
    const series = seriesNow('1m');
    const { bars, snapshots, services, refresh, stop } = await openChart(
      series,
      isAnew ? load : answerSlowly,
    );
    if (isAnew) {
      services.load.mockImplementationOnce(answerSlowly);
      refresh();
      await services.load.mock.results[1]?.value;
    }
    setClock('2026-12-10 10:04:20');
    sendQuote();
    const count = snapshots.length;
    await vi.waitFor(() => expect(snapshots.length).toBeGreaterThan(count));
    watchUntil('2026-12-10 10:05:40');
    await expectSameAfterReload(bars, series);
    stop();
  },
);

test('a break asks nothing of the service', async () => {
  setClock('2026-12-10 10:14:50');
  const series = seriesNow('5m');
  const { bars, services, stop } = await openChart(series);
  watchUntil('2026-12-10 10:15:02');
  setClock('2026-12-10 10:30:00');
  watchUntil('2026-12-10 10:30:20');
  expect(services.load).toHaveBeenCalledTimes(1);
  await expectSameAfterReload(bars, series);
  stop();
});

test("a chart of one day holds the whole trading day: on a Monday Friday's night, on a Sunday that night alone", async () => {
  setClock('2026-12-14 09:05:00');
  const monday = await load(seriesNow('1m'));
  expect(monday.bars[0]?.timestamp).toBe(parseTime('2026-12-11 21:01'));
  setClock('2026-12-13 12:00:00');
  const sunday = await load(seriesNow('1m'));
  expect(sunday.bars).toHaveLength(120);
});

test("an hour's bars end with their sessions, none swallows another", async () => {
  setClock('2026-12-10 15:30:00');
  const { bars } = await load(seriesNow('1h'));
  const times = bars
    .slice(-5)
    .map(({ timestamp }) => new Date(timestamp + 8 * 60 * MINUTE_MS).toISOString().slice(11, 16));
  expect(times).toEqual(['10:00', '10:15', '11:30', '14:30', '15:00']);
});
