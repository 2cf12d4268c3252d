/*
 * Runs the feed on fake timers to see what it publishes when a contract is forgotten between
 * arrival and flush.
 */
import { afterEach, expect, it, vi } from 'vitest';
import type { CtpMarketBatch } from '@/ctp-trading/replica/market-batch';
import { MarketFeed } from './market-feed';

afterEach(() => vi.useRealTimers());

it('passes on no quote of a contract that was let go of before its turn came', () => {
  vi.useFakeTimers();
  const batches: CtpMarketBatch[] = [];
  const feed = new MarketFeed(
    (batch) => batches.push(batch),
    () => true,
  );
  feed.take({ instrument_id: 'rb2610', last_price: 3500 });
  feed.forget(['rb2610']);
  // The flush that take scheduled still runs, but finds nothing pending and publishes no second
  // batch.
  vi.runAllTimers();
  expect(batches).toEqual([{ ticks: [], gone: ['rb2610'] }]);
  expect(feed.getAll()).toEqual([]);
});
