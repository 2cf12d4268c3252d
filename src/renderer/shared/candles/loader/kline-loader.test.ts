import { expect, test, vi } from 'vitest';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { chartApi } from '@/http/charts/chart-api';
import { MarketDataBus } from '@/renderer/shared/trading/quotes/market-data-bus';
import { alignIntradayTimestamp, barTimestamp } from '@/shared-core/calendar/bar-times';
import { TradingHours } from '@/shared-core/calendar/trading-hours';
import { parseTime, shanghaiTime } from '@/shared-core/clock';
import type { HistoryBar } from '@/shared-core/series/history-bars';
import type { StreamRecord } from '@/shared-realtime/subscription-filter';
import { addVolatilities, toChartBars } from './chart-bars';
import { dailyBarTradingDay } from './daily-trading-day';
import { createKlineLoader } from './kline-loader';
import type { KlineBar, KlineLoaderSnapshot, KlineSeries } from './kline-series';
import { atmvPoint, type LiveBarState, mergeTick } from './live-bar';
import { type KlineHistory, loadBars } from './load-history';
import { ServiceQuotes } from './service-quotes';

const at = (time: string) => parseTime(`2026-12-10 ${time}`)!;
const shown = {
  symbol: { ticker: 'M202705', pricePrecision: 0, volumePrecision: 0 },
  period: { type: 'minute', span: 1 },
  timestamp: null,
} as const;

const series: KlineSeries = {
  ticker: 'M202705',
  atmvTicker: 'M202705',
  freq: '1m',
  range: { from: 0, to: 0 },
  tradingDay: '20261210',
  hasNightTrading: true,
  hideVolume: false,
  exchange: 'DCE',
  instrumentId: 'm2705',
  symbolId: 'OPT_DCE_M',
  exp: '202705',
  pricePrecision: 0,
};

const quote = (lastPrice: number, volume: number, updateTime = '10:00:30'): MarketTick => ({
  instrumentId: 'm2705',
  lastPrice,
  volume,
  updateTime,
  tradingDay: '20261210',
  openPrice: 0,
  preSettlementPrice: 0,
  preClose: 0,
  openInterest: 5,
  bidPrice1: 0,
  bidVolume1: 0,
  askPrice1: 0,
  askVolume1: 0,
});

const bar = (timestamp: number, close: number, volume = 1): KlineBar => ({
  timestamp,
  close,
  volume,
  open: close,
  high: close,
  low: close,
});

test.each([
  ['10:00', '1m', '10:00'],
  ['10:00:00', '1m', '10:00'],
  ['09:00:30', '1m', '09:01'],
  ['10:14:59', '15m', '10:15'],
  ['13:31', '1h', '14:00'],
] as const)('by the clock, %s belongs to the %s bar of %s', (time, freq, end) => {
  expect(alignIntradayTimestamp(at(time), freq)).toBe(at(end));
  if (freq === '1m' && time === '10:00') {
    expect(alignIntradayTimestamp(at(time) + 500, freq)).toBe(at('10:01'));
  }
});

test('a daily bar never moves back', () => {
  const [ninth, tenth] = [Date.UTC(2026, 11, 9), Date.UTC(2026, 11, 10)];
  expect(barTimestamp('1D', '20261210', at('10:00'), { timestamp: ninth })).toBe(tenth);
  expect(barTimestamp('1D', '2026-12-09', at('10:00'), { timestamp: tenth })).toBe(tenth);
  expect(barTimestamp('1D', '', at('10:00'))).toBe(tenth);
});

test.each([
  ['DCE', shanghaiTime(2026, 12, 15, 8, 30), '20261214'],
  ['DCE', shanghaiTime(2026, 12, 15, 9), '20261215'],
  ['CFFEX', shanghaiTime(2026, 12, 15, 9), '20261214'],
  ['CFFEX', shanghaiTime(2026, 12, 15, 9, 30), '20261215'],
  ['DCE', shanghaiTime(2026, 12, 13, 12), '20261211'],
])('without a night session (%s) a new day begins with its first session', (exchange, now, day) => {
  const record = { tradingDay: '20261215', exchange };
  expect(dailyBarTradingDay({ ...record, hasNightTrading: false }, now)).toBe(day);
  expect(dailyBarTradingDay({ ...record, hasNightTrading: true }, now)).toBe('20261215');
});

test('parts of one period become one bar; volatility is carried on from its first value', () => {
  const part = (time: string, close: number, volume: number): HistoryBar => ({
    time: `2026-12-10 ${time}:00`,
    close,
    volume,
    openInterest: null,
    open: close - 1,
    high: close + 2,
    low: close - 2,
  });
  const history = [part('10:00', 10, 5), part('14:30', 20, 7), part('15:00', 16, 8)];
  const bars = toChartBars(history, false, '1h');
  addVolatilities(bars, new Map([[at('15:00'), 14.5]]));
  expect(bars).toEqual([
    { timestamp: at('10:00'), open: 9, high: 12, low: 8, close: 10, volume: 5 },
    { timestamp: at('15:00'), open: 19, high: 22, low: 14, close: 16, volume: 15, atmv: 14.5 },
  ]);
});

test('the volatility of a month ends with its options, weeks before its future', () => {
  const bar = { open: 1, high: 1, low: 1, close: 1, volume: 1, openInterest: null };
  const read = (...times: string[]) => {
    const history = times.map((time) => ({ ...bar, time: `2026-04-${time}:00` }));
    const known = new Map(
      [['23 14:58', 14], ['23 15:00', 15], ...(times.includes('24 14:59') ? [['24 14:59', 16]] : [])].map(
        ([time, atmv]) => [parseTime(`2026-04-${time}`)!, Number(atmv)],
      ),
    );
    const bars = toChartBars(history, false, '1m');
    addVolatilities(bars, known);
    return bars.map(({ atmv }) => atmv);
  };
  const lastDay = ['23 14:58', '23 14:59', '23 15:00'];
  expect(read(...lastDay, '24 09:01')).toEqual([14, 14, 15, 15]);
  expect(read(...lastDay, '24 09:01', '27 09:01')).toEqual([14, 14, 15, undefined, undefined]);
  const monday = ['24 21:01', '25 00:30', '27 09:01'];
  expect(read('24 14:59', ...monday)).toEqual([16, 16, 16, 16]);
});

test('a row that can’t be read takes no other with it', async () => {
  const row = (trade_date: string) => ({ trade_date, open: 1, high: 1, low: 1, close: 1, vol: 3, oi: 3 });
  const prices = vi
    .spyOn(chartApi, 'getKlineHistory')
    .mockResolvedValue({ data: [row('soon'), row('2026-12-10 10:01:00')] });
  const volatilities = vi
    .spyOn(chartApi, 'getAtmvHistory')
    .mockResolvedValue({ data: [null as never, ['soon', 99], ['2026-12-10 10:01:00', 14.5]] });
  const span = { from: at('09:00') / 1000, to: at('11:00') / 1000 };
  const { bars } = await loadBars(series, span, null, at('10:30'));
  expect(bars).toMatchObject([{ timestamp: at('10:01'), atmv: 14.5 }]);
  for (const spy of [prices, volatilities]) spy.mockRestore();
});

test('a clock that is late takes no bar away', async () => {
  const rows = [1, 2, 3, undefined].map((vol, index) => {
    return { trade_date: `2026-12-10 10:0${index}:00`, open: 1, high: 1, low: 1, close: 1, vol };
  });
  const inSpan = (to: number) => rows.filter(({ trade_date }) => parseTime(trade_date)! <= to * 1000);
  const prices = vi
    .spyOn(chartApi, 'getKlineHistory')
    .mockImplementation(async (_ticker, _resolution, _from, to) => ({ data: inSpan(to) }));
  // At the exchange it is 10:01:30.
  const span = { from: at('09:00') / 1000, to: at('10:00:30') / 1000 };
  const { bars } = await loadBars({ ...series, atmvTicker: '' }, span, null, at('09:59:30'));
  expect(bars.map(({ volume }) => volume)).toEqual([1, 2, 3]);
  prices.mockRestore();
});

test.each([
  ['texts', '50000', 50_000, 100_000],
  ['nothing', null, undefined, undefined],
  ['less than none', -3, undefined, undefined],
])("a day's lots are known as far as its bars name theirs: %s", async (_, vol, volume, dayVolume) => {
  const rows = ['09:01', '09:02'].map((time) => {
    return { trade_date: `2026-12-10 ${time}:00`, open: 1, high: 2, low: 1, close: 2, vol };
  });
  const prices = vi.spyOn(chartApi, 'getKlineHistory').mockResolvedValue({ data: rows as never });
  const hours = TradingHours.of({ session: '0900-1015,1030-1130,1330-1500' });
  const span = { from: at('08:00') / 1000, to: at('09:02') / 1000 };
  const load = () => loadBars({ ...series, atmvTicker: '' }, span, hours, at('09:02'));
  const history = await load();
  expect([history.bars[0]?.volume, history.dayVolume]).toEqual([volume, dayVolume]);
  prices.mockResolvedValue({ data: [] });
  expect((await load()).dayVolume).toBe(0);
  prices.mockRestore();
});

test('ticks without a price or from before the live bar are ignored, and no lot counts twice', () => {
  const state: LiveBarState = { bar: { ...bar(at('10:01'), 100, 10), atmv: 15 } };
  const merge = (price: number, volume: number, time = '10:01', day = series.tradingDay) =>
    mergeTick(state, quote(price, volume), at(time), { ...series, tradingDay: day });
  expect([merge(0, 5), merge(Number.NaN, 5), merge(-1, 5), merge(Number.MAX_VALUE, 5)]).toEqual([
    null,
    null,
    null,
    null,
  ]);
  expect(merge(100, 5, '10:00')).toBeNull();
  expect(merge(101, 500)).toMatchObject({ open: 100, high: 101, close: 101, volume: 10 });
  expect(merge(99, 520)?.volume).toBe(30);
  expect(merge(99, 510)?.volume).toBe(30);
  expect(merge(99, 521, '10:02')).toMatchObject({ open: 99, high: 99, volume: 1, atmv: 15 });
  expect(merge(98, 40, '10:03', '20261211')?.volume).toBe(0);
  expect(merge(98, 45, '10:03', '20261211')?.volume).toBe(5);
});

test('a front that has traded less than the history tells goes on by its own lots', () => {
  const last = bar(at('10:01'), 100, 10);
  const state: LiveBarState = { bar: last, cumulative: 30_000, tradingDay: series.tradingDay };
  const merge = (price: number, volume: number, time: string) =>
    mergeTick(state, quote(price, volume), at(time), series);
  expect(merge(101, 500, '10:02')).toMatchObject({ open: 101, volume: 0 });
  expect(merge(102, 507, '10:02')).toMatchObject({ close: 102, volume: 7 });
  expect(merge(102, 507, '10:03')).toBeNull();
  expect(merge(103, 510, '10:03')).toMatchObject({ open: 103, volume: 3 });
});

test('a record of the service that names no lots moves the price all the same', () => {
  const last = { ...bar(at('10:01'), 100, 10), openInterest: 70 };
  const state: LiveBarState = { bar: last, cumulative: 500, tradingDay: series.tradingDay };
  const getLastData = () => ({ instr: 'm2705', value: 101 });
  const tick = new ServiceQuotes({ getLastData, subscribe: () => () => {} }).getLatest('m2705')!;
  const merge = (time: string) => mergeTick(state, tick, at(time), series);
  expect(merge('10:01')).toMatchObject({ open: 100, close: 101, volume: 10, openInterest: 70 });
  expect(merge('10:02')).toMatchObject({ open: 101, close: 101, volume: 0, openInterest: 70 });
  expect(state.cumulative).toBe(500);
});

test('a day whose lots were not known keeps its open, high and low when they are', () => {
  const state: LiveBarState = { bar: { timestamp: at('00:00'), open: 100, high: 110, low: 95, close: 104 } };
  const merge = (volume: number) =>
    mergeTick(state, quote(105, volume), at('00:00'), { ...series, freq: '1D' });
  merge(Number.NaN);
  expect(merge(500)).toMatchObject({ open: 100, high: 110, low: 95, close: 105, volume: 500 });
});

test('a volatility belongs to the period of its time, else to that in which it came', () => {
  const tm = at('10:00:30') / 1000;
  expect(atmvPoint({ atmv: 14, tm }, series)).toEqual({ timestamp: at('10:01'), value: 14 });
  expect(atmvPoint({ atmv: 14, tm: tm + 30 }, series)?.timestamp).toBe(at('10:02'));
  expect(atmvPoint({ atmv: 14, tm }, { ...series, freq: '1D' })?.timestamp).toBe(Date.UTC(2026, 11, 10));
  expect(atmvPoint({ atmv: '14', tm: tm * 1000 }, series)?.timestamp).toBe(at('10:01'));
  expect(atmvPoint({ atmv: 14, tm: null }, series, null, at('10:05:30'))?.timestamp).toBe(at('10:06'));
  for (const record of [{ atmv: null, tm }, { tm }]) expect(atmvPoint(record, series)).toBeNull();
});

function openLoader(
  load: (series: KlineSeries) => Promise<KlineHistory>,
  input = series,
  loadOlder?: () => Promise<KlineBar[]>,
) {
  const market = new MarketDataBus();
  const heard: { atmv?: (record: StreamRecord) => void } = {};
  const realtime = {
    subscribe: (_source: unknown, _filter: unknown, callback: (record: StreamRecord) => void) => {
      heard.atmv = callback;
      return () => delete heard.atmv;
    },
    getLastData: () => null,
  };
  const snapshots: KlineLoaderSnapshot[] = [];
  const pushed: KlineBar[] = [];
  const services = { load, loadOlder, market, realtime, now: () => at('10:00:31') };
  const { loader, stop } = createKlineLoader(
    () => input,
    services,
    (snapshot) => snapshots.push(snapshot),
  );
  const ask = (type: 'init' | 'forward' = 'init') =>
    new Promise<unknown[]>((resolve) => {
      loader.getBars({
        ...shown,
        type,
        timestamp: type === 'init' ? null : at('10:01'),
        callback: (bars) => {
          // As the chart does, in the same breath.
          if (bars.length > 0) loader.subscribeBar?.({ ...shown, callback: (live) => pushed.push(live) });
          resolve(bars);
        },
      });
    });
  return { ask, stop, market, heard, snapshots, pushed };
}

test('two requests in one breath send one; what is replaced answers with nothing', async () => {
  const load = vi.fn(async () => ({ bars: [bar(at('10:01'), 100)], hours: null }));
  const { ask, snapshots, stop } = openLoader(load);
  const [first, second] = await Promise.all([ask(), ask()]);
  expect([first.length, second.length, load.mock.calls.length]).toEqual([0, 1, 1]);
  expect(await ask('forward')).toEqual([]);
  expect(snapshots.map(({ loading }) => loading)).toEqual([true, true, false]);
  stop();
});

test('a failed load says why and tries again by itself; a series without a ticker is just empty', async () => {
  vi.useFakeTimers();
  const history = { bars: [bar(at('10:01'), 100)], hours: null };
  const failed = openLoader(vi.fn(async () => history).mockRejectedValueOnce(new Error('busy')));
  const answer = failed.ask();
  await vi.advanceTimersByTimeAsync(0);
  expect(failed.snapshots.at(-1)).toMatchObject({ loading: false, error: 'busy' });
  await vi.runOnlyPendingTimersAsync();
  expect(await answer).toHaveLength(1);
  expect(failed.snapshots.at(-1)).toMatchObject({ loading: false, error: null });
  failed.stop();
  vi.useRealTimers();
  const load = vi.fn();
  const empty = openLoader(load, { ...series, ticker: '' });
  expect(await empty.ask()).toEqual([]);
  expect(empty.snapshots.at(-1)).toMatchObject({ loading: false, error: null });
  expect(load).not.toHaveBeenCalled();
});

test('bars hardly wait for slow volatilities, and get them when they come', async () => {
  vi.useFakeTimers();
  const row = { trade_date: '2026-12-10 10:01:00', open: 1, high: 1, low: 1, close: 1, vol: 3 };
  const prices = vi.spyOn(chartApi, 'getKlineHistory').mockResolvedValue({ data: [row] });
  const volatilities = vi
    .spyOn(chartApi, 'getAtmvHistory')
    .mockImplementation(
      () => new Promise((resolve) => setTimeout(resolve, 9000, { data: [['2026-12-10 10:01:00', 14.5]] })),
    );
  const span = { from: at('09:00') / 1000, to: at('11:00') / 1000 };
  const load = () => loadBars(series, span, null, at('10:00:31'));
  const { ask, market, pushed, snapshots, stop } = openLoader(load);
  const answer = ask();
  await vi.advanceTimersByTimeAsync(300);
  const [shownBar] = await answer;
  expect(shownBar).not.toHaveProperty('atmv');
  market.publishBatch([quote(2, 4)]);
  await vi.advanceTimersByTimeAsync(9000);
  expect(shownBar).toHaveProperty('atmv', 14.5);
  for (const last of [pushed.at(-1), snapshots.at(-1)?.bar])
    expect(last).toMatchObject({ close: 2, atmv: 14.5 });
  stop();
  for (const spy of [prices, volatilities]) spy.mockRestore();
  vi.useRealTimers();
});

test('a chart that fetches missed bars keeps its volatility until theirs come', async () => {
  vi.useFakeTimers();
  let history: KlineHistory = { bars: [{ ...bar(at('10:01'), 100), atmv: 14 }], hours: null };
  const { ask, market, pushed, snapshots, stop } = openLoader(async () => history, {
    ...series,
    instrumentId: '',
  });
  await ask();
  const missed = bar(at('10:02'), 104);
  const late = new Promise((resolve) => setTimeout(resolve, 31_000)).then(() => {
    missed.atmv = 15;
  });
  history = { bars: [missed], hours: null, late };
  await vi.advanceTimersByTimeAsync(30_000);
  expect(pushed.at(-1)).toMatchObject({ close: 104, atmv: 14 });
  market.publishBatch([{ ...quote(105, 9, '10:01:30'), instrumentId: '' }]);
  expect(pushed.at(-1)).toMatchObject({ close: 105, atmv: 14 });
  await vi.advanceTimersByTimeAsync(2000);
  expect(snapshots.at(-1)?.bar).toMatchObject({ close: 105, atmv: 15 });
  stop();
  vi.useRealTimers();
});

test('older bars that failed are asked for again with growing pauses, and no more once the chart is gone', async () => {
  vi.useFakeTimers();
  const loadOlder = vi.fn(async () => [bar(at('10:00'), 99)]);
  for (let failure = 0; failure < 3; failure++) loadOlder.mockRejectedValueOnce(new Error('busy'));
  const load = async () => ({ bars: [bar(at('10:01'), 100)], hours: null });
  const { ask, stop } = openLoader(load, series, loadOlder);
  await ask();
  const answer = ask('forward');
  await vi.advanceTimersByTimeAsync(13_900);
  expect(loadOlder).toHaveBeenCalledTimes(3);
  await vi.advanceTimersByTimeAsync(100);
  expect(await answer).toHaveLength(1);

  loadOlder.mockRejectedValue(new Error('busy'));
  void ask('forward');
  await vi.advanceTimersByTimeAsync(0);
  stop();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(loadOlder).toHaveBeenCalledTimes(5);
  vi.useRealTimers();
});

test('quotes and volatilities move the last bar until the chart lets go', async () => {
  const { ask, market, heard, pushed, snapshots } = openLoader(async () => ({
    bars: [bar(at('10:01'), 100)],
    hours: null,
  }));
  await ask();
  heard.atmv?.({ atmv: 14, tm: at('10:00:20') / 1000 });
  heard.atmv?.({ atmv: 15, tm: at('10:01:20') / 1000 });
  heard.atmv?.({ atmv: 99, tm: at('10:00:10') / 1000 });
  market.publishBatch([quote(101, 50)]);
  market.publishBatch([quote(102, 60, '12:00:00')]);
  expect(snapshots.at(-1)).toMatchObject({ bar: { close: 101 }, quote: { lastPrice: 102 } });
  market.publishBatch([quote(103, 70, '10:01:01')]);
  expect(pushed.map(({ close, atmv }) => [close, atmv])).toEqual([
    [100, 14],
    [101, 14],
    [103, 15],
  ]);
  expect(snapshots.at(-1)?.quote?.lastPrice).toBe(103);
  market.dispose();
});

test('a volatility that comes late belongs to the period that has ended, too', async () => {
  const { ask, market, heard, pushed } = openLoader(async () => ({
    bars: [bar(at('10:01'), 100)],
    hours: null,
  }));
  await ask();
  market.publishBatch([quote(103, 70, '10:01:01')]);
  heard.atmv?.({ atmv: 14, tm: at('10:00:59') / 1000 });
  expect(pushed.map(({ timestamp, close, atmv }) => [timestamp, close, atmv])).toEqual([
    [at('10:02'), 103, undefined],
    [at('10:01'), 100, 14],
    [at('10:02'), 103, 14],
  ]);
  market.dispose();
});

test('a contract without quotes follows the history until the chart lets go', async () => {
  vi.useFakeTimers();
  let bars = [bar(at('10:01'), 100)];
  const load = vi.fn(async () => ({ bars, hours: null }));
  const { ask, pushed, snapshots, stop } = openLoader(load, { ...series, instrumentId: '' });
  await ask();
  bars = [bar(at('10:01'), 103), bar(at('10:02'), 104)];
  await vi.advanceTimersByTimeAsync(30_000);
  expect(pushed.map(({ close }) => close)).toEqual([103, 104]);
  expect(snapshots.at(-1)).toMatchObject({ loading: false, bar: { close: 104 } });
  stop();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(load).toHaveBeenCalledTimes(2);
  vi.useRealTimers();
});
