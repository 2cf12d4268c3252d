import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { TradingHours } from '@/shared-core/calendar/trading-hours';
import { formatTime, MINUTE_MS, shanghaiTime } from '@/shared-core/clock';
import { BarsFeed, type BarsRequest } from './bars-feed';
import type { KlineSeries } from './kline-series';
import type { KlineHistory } from './load-history';

const HOURS = TradingHours.of({ session: '2100F-2300,0900-1015,1030-1130,1330-1500' });
const at = (hour: number, minute = 0) => shanghaiTime(2026, 3, 18, hour, minute);
/** A service whose bars end with the present minute, and a feed that asks it. */
function openFeed() {
  const asked: string[] = [];
  const state = { from: at(10), isEmpty: false, isDown: false };
  const market = { quote: undefined as MarketTick | undefined, tell: () => {} };
  const none = () => () => {};
  const requestOf = (ticker: string, window = '1D'): BarsRequest => ({
    window,
    series: {
      ticker,
      freq: '1m',
      instrumentId: ticker,
      symbolId: '',
      tradingDay: '',
      exchange: 'DCE',
    } as KlineSeries,
    async load(): Promise<KlineHistory> {
      asked.push(`${ticker} ${window}`);
      if (state.isDown) throw new Error('down');
      const count = state.isEmpty ? 0 : Math.floor((Date.now() - state.from) / MINUTE_MS);
      const bars = Array.from({ length: count }, (_, index) => ({
        timestamp: state.from + (index + 1) * MINUTE_MS,
        open: 1,
        high: 1,
        low: 1,
        close: index,
      }));
      return { bars, hours: HOURS, tradingDay: '20260318' };
    },
  });
  const feed = new BarsFeed({
    market: {
      getLatest: () => market.quote,
      subscribeInstrument(_, listener) {
        market.tell = listener;
        return () => {};
      },
      isSparse: () => true,
    },
    realtime: { subscribe: none, getLastData: () => null },
    onLinked: none,
  });
  const show = (ticker: string, window?: string) => feed.show(requestOf(ticker, window));
  const settle = () => vi.advanceTimersByTimeAsync(0);
  const last = () => formatTime(feed.getBars().at(-1)?.time ?? 0, 'HH:mm');
  const trade = (volume: number) => {
    const updateTime = formatTime(Date.now(), 'HH:mm:ss');
    market.quote = { lastPrice: 1, volume, updateTime, tradingDay: '20260318' } as MarketTick;
    market.tell();
  };
  return { feed, show, asked, state, settle, last, trade };
}

beforeEach(() => void vi.useFakeTimers({ now: at(10, 5) }));
afterEach(() => void vi.useRealTimers());

it('has no hole after a replay, and asks once for what it shows', async () => {
  const { feed, show, asked, settle, last } = openFeed();
  show('M2609');
  feed.setLive(true);
  await settle();
  expect(feed.getState()).toMatchObject({ kind: 'ready', tradingDay: '2026-03-18' });
  show('M2609');
  expect(asked).toEqual(['M2609 1D']);
  feed.setLive(false);
  vi.setSystemTime(at(10, 25));
  feed.setLive(true);
  expect(feed.getState().kind, 'the bars stay until the new ones have come').toBe('ready');
  await settle();
  expect([last(), feed.getBars().length]).toEqual(['10:25', 25]);
});

it('asks again in a replay, too, when the user wants to', async () => {
  const { feed, show, state, settle, last } = openFeed();
  state.isDown = true;
  show('M2609');
  feed.setLive(true);
  await settle();
  feed.setLive(false);
  state.isDown = false;
  feed.reload();
  expect(feed.getState().kind).toBe('loading');
  await settle();
  expect([feed.getState().kind, last()]).toEqual(['ready', '10:05']);
});

it('has no hole after a sleep, whatever wakes up first', async () => {
  const { feed, show, settle, last, trade } = openFeed();
  show('M2609');
  feed.setLive(true);
  await settle();
  vi.setSystemTime(at(10, 5) + 20_000);
  trade(1);
  expect(last()).toBe('10:06');
  vi.setSystemTime(at(10, 12));
  // What was to complete the minute of then.
  await vi.advanceTimersByTimeAsync(MINUTE_MS);
  trade(2);
  await settle();
  expect([last(), feed.getBars().length]).toEqual(['10:13', 13]);
});

it('keeps the bars of a month over a change of its window, and never shows them under another name', async () => {
  const { feed, show, settle } = openFeed();
  show('CU2606');
  await settle();
  show('CU2606', '1W');
  expect(feed.getState()).toMatchObject({ kind: 'loading', key: 'CU2606:1D:1m' });
  expect(feed.getBars()).toHaveLength(5);
  show('M2609');
  expect([feed.getState().kind, feed.getBars()]).toEqual(['loading', []]);
  await settle();
  expect(feed.getState().key).toBe('M2609:1D:1m');
});

it('goes on asking between an opening and the first trade', async () => {
  const { feed, show, state, settle, last } = openFeed();
  state.isEmpty = true;
  show('M2609');
  feed.setLive(true);
  await settle();
  expect(feed.getState()).toMatchObject({ kind: 'error', message: '暂无 K 线数据' });
  state.isEmpty = false;
  await vi.advanceTimersByTimeAsync(10_000);
  expect([feed.getState().kind, last()]).toEqual(['ready', '10:05']);

  // The day before stays until the new one has a bar.
  state.isEmpty = true;
  feed.reload();
  await settle();
  expect([feed.getState().kind, last()]).toEqual(['ready', '10:05']);
  state.isDown = true;
  feed.reload();
  await settle();
  expect(feed.getState()).toMatchObject({ kind: 'ready', liveError: '行情暂不可用' });
  // Without any bars there is one word about it, not two.
  show('M2609', '1W');
  await settle();
  expect(feed.getState()).toMatchObject({ kind: 'error', message: '行情暂不可用', liveError: null });
});

it('has its live prices back by itself after a request that failed', async () => {
  const { feed, show, state, settle, last, trade } = openFeed();
  show('M2609');
  feed.setLive(true);
  await settle();
  // As at every opening.
  state.isDown = true;
  feed.reload();
  await settle();
  state.isDown = false;
  await vi.advanceTimersByTimeAsync(5 * MINUTE_MS);
  trade(1);
  await settle();
  expect([feed.getState().liveError, last()]).toEqual([null, '10:10']);
});

it('shows a chart that could not be loaded after the close as soon as the service answers', async () => {
  vi.setSystemTime(at(16));
  const { feed, show, state, settle } = openFeed();
  show('CU2605');
  feed.setLive(true);
  await settle();
  state.isDown = true;
  show('CU2606');
  await settle();
  expect(feed.getState().kind).toBe('error');
  state.isDown = false;
  await vi.advanceTimersByTimeAsync(10_000);
  expect(feed.getState()).toMatchObject({ kind: 'ready', key: 'CU2606:1D:1m' });
});
