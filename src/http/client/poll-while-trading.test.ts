import { afterEach, expect, it, vi } from 'vitest';
import { MINUTE_MS, shanghaiTime } from '@/shared-core/clock';
import { pollWhileTrading } from './poll-while-trading';

afterEach(() => vi.useRealTimers());

const HOUR = 60 * MINUTE_MS;

it.each([
  ['in the morning', [18, 10, 0], [18, 9, 59], MINUTE_MS],
  ['at lunch, with the data of the morning', [18, 11, 31], [18, 11, 30], MINUTE_MS],
  ['later at lunch', [18, 12, 0], [18, 11, 32], HOUR],
  ['in the evening before the night session', [18, 20, 0], [18, 15, 16], HOUR],
])('asks again %s after the right time', (_when, [day, hour, minute], updated, wait) => {
  vi.useFakeTimers({ now: shanghaiTime(2026, 3, day!, hour, minute) });
  const dataUpdatedAt = shanghaiTime(2026, 3, updated[0]!, updated[1], updated[2]).valueOf();
  expect(pollWhileTrading(MINUTE_MS)({ state: { dataUpdatedAt } })).toBe(wait);
});
