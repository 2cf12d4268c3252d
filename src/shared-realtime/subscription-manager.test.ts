import { expect, it, vi } from 'vitest';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { SubscriptionManager } from './subscription-manager';

it('shows who joins the last record, but none from before the link was away', () => {
  const manager = new SubscriptionManager();
  const join = () => {
    const heard: unknown[] = [];
    manager.subscribe(DATA_SOURCES.CTAMAP, undefined, (record) => heard.push(record));
    return heard;
  };
  join();
  manager.dispatchByFilter(DATA_SOURCES.CTAMAP, { value: 1 });
  expect(join()).toEqual([{ value: 1 }]);
  manager.forgetLastData();
  expect(join()).toEqual([]);
});

it('goes on when a view fails, and knows when a record first came', () => {
  vi.useFakeTimers({ now: 1000 });
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const manager = new SubscriptionManager();
  const heard: number[] = [];
  manager.subscribe(DATA_SOURCES.CTAMAP, undefined, () => {
    throw new Error('view');
  });
  manager.subscribe(DATA_SOURCES.CTAMAP, undefined, (_record, arrivedAt = 0) => heard.push(arrivedAt));
  const tellAt = (now: number, tm: number | null) => {
    vi.setSystemTime(now);
    manager.dispatchByFilter(DATA_SOURCES.CTAMAP, { tm });
  };
  tellAt(1000, 1_773_800_005);
  manager.forgetLastData();
  tellAt(9000, 1_773_800_005);
  tellAt(9500, 1_773_800_006);
  tellAt(9600, null);
  tellAt(9700, null);
  expect(heard).toEqual([1000, 1000, 9500, 9600, 9700]);
  vi.useRealTimers();
  vi.restoreAllMocks();
});
