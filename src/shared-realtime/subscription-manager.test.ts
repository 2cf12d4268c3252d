import { expect, it } from 'vitest';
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
