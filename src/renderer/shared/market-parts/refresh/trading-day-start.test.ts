import { expect, test } from 'vitest';
import { formatTime, parseTime } from '@/shared-core/clock';
import { lastTradingDayCall } from './trading-day-start';

test.each([
  ['2026-12-30 20:59:59', '2026-12-30 09:30:10'],
  ['2026-12-30 21:00:00', '2026-12-30 21:00:00'],
  ['2026-12-31 08:59:59', '2026-12-30 21:00:10'],
  ['2026-12-31 09:00:09', '2026-12-31 09:00:00'],
])('at %s the last day began at %s', (now, expected) => {
  expect(formatTime(lastTradingDayCall(parseTime(now) ?? 0))).toBe(expected);
});
