import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import { shanghaiTime } from '@/shared-core/clock';
import { MarketFeed } from './market-feed';
import { QuoteWatch } from './quote-watch';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

const RB = { instrument_id: 'rb2610', open_interest: 1_800_000 };
const AU = { instrument_id: 'au2612', open_interest: 200_000 };
const IF = { instrument_id: 'IF2612', open_interest: 90_000 };
const QUIET = { instrument_id: 'rb2703', open_interest: 900 };
const OPTION = { instrument_id: 'rb2610C3500', open_interest: 90_000 };

it.each([
  // A Thursday
  ['silent', 'a busy contract', RB, [10, 0], 2],
  ['live', 'a quiet one', QUIET, [10, 0], 60],
  ['live', 'an option', OPTION, [10, 0], 60],
  ['live', 'the break', RB, [10, 14], 16],
  ['live', 'lunch', RB, [11, 29], 120],
  ['silent', 'a minute after lunch', RB, [11, 29], 123],
  ['live', 'the night of index futures', IF, [21, 5], 60],
  ['live', 'a night that is over', RB, [22, 59], 60],
  ['silent', 'one that goes on', AU, [23, 5], 2],
  ['live', 'the small hours', AU, [2, 29], 60],
] as const)('finds the quotes %s after %s', (quotes, _what, tick, [hour, minute], minutes) => {
  vi.setSystemTime(shanghaiTime(2026, 9, 10, hour, minute));
  const store = new TradingStore({ initialState: { isLoggedIn: true } });
  const marketFeed = new MarketFeed(
    () => {},
    () => true,
  );
  const watch = new QuoteWatch({ store, marketFeed, getSubscribed: () => [tick.instrument_id] });
  marketFeed.take({ ...tick, last_price: 1 });
  vi.advanceTimersByTime(minutes * 60_000);
  expect(store.getState().health.quotes).toBe(quotes);
  marketFeed.take({ ...tick, last_price: 2 });
  vi.advanceTimersByTime(5_000);
  expect(store.getState().health.quotes).toBe('live');
  watch.dispose();
});

it('finds them silent in time, though the clock is set back', () => {
  vi.setSystemTime(shanghaiTime(2026, 9, 10, 10, 0));
  const store = new TradingStore({ initialState: { isLoggedIn: true } });
  const marketFeed = new MarketFeed(
    () => {},
    () => true,
  );
  const watch = new QuoteWatch({ store, marketFeed, getSubscribed: () => ['rb2610'] });
  marketFeed.take({ ...RB, last_price: 1 });
  vi.advanceTimersByTime(30_000);
  vi.setSystemTime(shanghaiTime(2026, 9, 10, 9, 40));
  vi.advanceTimersByTime(40_000);
  expect(store.getState().health.quotes).toBe('silent');
  watch.dispose();
});
