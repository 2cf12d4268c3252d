import { expect, test } from 'vitest';
import { formatTime, parseTime } from '@/shared-core/clock';
import { lastTradingDayFetch, lastTradingDayStart } from './trading-day-start';

test.each([
  ['2026-12-30 20:59:59', '2026-12-30 09:30:00', '2026-12-30 09:35:00'],
  ['2026-12-30 21:00:00', '2026-12-30 21:00:00', '2026-12-30 21:00:00'],
  ['2026-12-30 21:01:30', '2026-12-30 21:00:00', '2026-12-30 21:01:00'],
  ['2026-12-31 08:59:59', '2026-12-30 21:00:00', '2026-12-30 21:05:00'],
  ['2026-12-31 09:00:10', '2026-12-31 09:00:00', '2026-12-31 09:00:10'],
])('at %s the last day began at %s, and was fetched last at %s', (now, start, fetch) => {
  const moment = parseTime(now) ?? 0;
  expect([lastTradingDayStart(moment), lastTradingDayFetch(moment)].map((time) => formatTime(time))).toEqual([
    start,
    fetch,
  ]);
});
