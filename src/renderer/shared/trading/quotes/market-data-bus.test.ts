import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { applyMarketBatch, MARKET_DATA_UI_BATCH_MS, MarketDataBus } from './market-data-bus';

vi.mock('../state/trading-logger', () => ({ tradingLogger: { error: () => {} } }));

const tick = (instrumentId: string, lastPrice = 1) => ({ instrumentId, lastPrice }) as MarketTick;

let bus: MarketDataBus;
beforeEach(() => {
  vi.useFakeTimers();
  bus = new MarketDataBus();
});
afterEach(() => {
  bus.dispose();
  vi.useRealTimers();
});

it('draws each of 500 instruments once for all its ticks, and none that has not changed', () => {
  const drawn = new Map<string, number>();
  const ids = Array.from({ length: 500 }, (_, index) => `m${index}`);
  for (const id of ids) bus.subscribeUiInstrument(id, () => drawn.set(id, (drawn.get(id) ?? 0) + 1));
  const atOnce = vi.fn();
  bus.subscribeInstrument('m7', atOnce);

  const changed = ids.slice(0, 300);
  for (let round = 1; round <= 4; round += 1) {
    bus.publishBatch(changed.map((id) => tick(id, round)));
    vi.advanceTimersByTime(MARKET_DATA_UI_BATCH_MS / 5);
  }
  expect([drawn.size, atOnce.mock.calls.length]).toEqual([0, 4]);
  vi.advanceTimersByTime(MARKET_DATA_UI_BATCH_MS);
  expect([...drawn.keys()]).toEqual(changed);
  expect(new Set(drawn.values())).toEqual(new Set([1]));
  expect(bus.getLatest('m7')?.lastPrice).toBe(4);
});

it('hands each list its own changes, and nothing when there are none', () => {
  const first = vi.fn();
  const second = vi.fn();
  bus.subscribeUiBatch(['a', 'b'], first);
  bus.subscribeUiBatch(['c'], second);
  bus.publishBatch([tick('b', 1), tick('b', 2), tick('x')]);
  vi.runAllTimers();
  expect(first.mock.calls).toEqual([[new Map([['b', tick('b', 2)]])]]);
  expect(second).not.toHaveBeenCalled();
});

it('keeps the others informed when one view fails or leaves', () => {
  const others = vi.fn();
  const stops = [
    bus.subscribeUiInstrument('a', () => {
      stops[1]?.();
      throw new Error('view');
    }),
    bus.subscribeUiInstrument('a', () => others('left')),
    bus.subscribeUiInstrument('a', () => others('stayed')),
  ];
  for (let round = 0; round < 2; round += 1) {
    bus.publishBatch([tick('a')]);
    vi.runAllTimers();
  }
  expect(others.mock.calls.flat()).toEqual(['left', 'stayed', 'stayed']);
});

it.each([
  ['ready', 30_000, {}],
  ['stale', 30_001, {}],
  ['stale', 501, { staleAfterMs: 500 }],
])('calls a quote %s after %d ms with %o', (status, age, options) => {
  bus.publishBatch([tick('a')]);
  vi.advanceTimersByTime(age);
  expect(bus.getQuoteState('a', true, options).status).toBe(status);
  expect(bus.getQuoteState('a', false, options)).toEqual({ status: 'disconnected' });
  expect(bus.getQuoteState('b', true, options)).toEqual({ status: 'missing' });
});

it('shows no quote that nobody keeps up to date', () => {
  const drawn = vi.fn();
  bus.publishBatch([tick('a'), tick('b')]);
  vi.runAllTimers();
  bus.subscribeUiInstrument('a', drawn);
  applyMarketBatch(bus, { ticks: [], gone: ['a', 'c'] });
  expect([bus.getLatest('a'), bus.getLatest('b')]).toEqual([undefined, tick('b')]);
  expect(drawn).toHaveBeenCalledTimes(1);
});

it('takes every quote back when the session ends, and says so', () => {
  const drawn = vi.fn();
  const batches = vi.fn();
  bus.publishBatch([tick('a')]);
  bus.subscribeUiInstrument('a', drawn);
  bus.subscribeUiBatch(['a'], batches);
  applyMarketBatch(bus, { ticks: [], reset: true });
  vi.runAllTimers();
  expect(bus.getLatest('a')).toBeUndefined();
  expect(drawn).toHaveBeenCalledTimes(1);
  expect(batches.mock.calls).toEqual([[new Map()]]);
});
