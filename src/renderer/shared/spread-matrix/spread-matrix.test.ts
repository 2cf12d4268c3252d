import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { OverlaySeries } from '@/http/spreads/spreads-api';
import { pollInTurn } from './poll-in-turn';
import { deskSpreadContainsMonth, deskSpreadProduct } from './rules/desk-spreads';
import { availabilityDimmed, isExtreme, positionBand, referencePercentile } from './rules/position-bands';
import { pairLabel, quoteAge, spreadCompact, spreadNumber, spreadSigned } from './rules/spread-texts';
import { latestPoint, overlayRanges, readingAt, stepDay } from './views/chart/year-lines';

it.each([
  [10, 'low', true],
  [10.4, 'softLow', false],
  [30, 'softLow', false],
  [69, 'mid', false],
  [69.5, 'softHigh', false],
  [89, 'softHigh', false],
  [89.5, 'high', false],
  [90, 'high', true],
] as const)('grades the place %d as %s', (percentile, band, extreme) => {
  expect([positionBand(percentile), isExtreme(percentile)]).toEqual([band, extreme]);
});

it('gives no place to a spread without enough history or without a price', () => {
  const row = { state: 'no_price', percentile: 95, recent_percentile: 95, spread: null } as const;
  expect(referencePercentile(row, false)).toBeNull();
  const dimmed = (['all', 'priced', 'extreme', 'position'] as const).filter((choice) =>
    availabilityDimmed(choice, row, false),
  );
  expect(dimmed).toEqual(['priced', 'extreme', 'position']);
});

it('writes spreads, months and ages', () => {
  expect([0, 60, 61, 1439, 1440, undefined].map(quoteAge)).toEqual([
    '0分钟',
    '1小时',
    '1小时1分钟',
    '23小时59分钟',
    '1天0小时',
    '—',
  ]);
  expect([spreadSigned(0), spreadSigned(12.5), spreadSigned(null), spreadCompact(null)]).toEqual([
    '0',
    '+12.5',
    '暂无可用价',
    '—',
  ]);
  expect([spreadNumber(-1234.5678), spreadNumber(-0.0001)]).toEqual(['-1,234.568', '0']);
  expect(pairLabel({ near_month: 9, far_month: 1, year_offset: 1 })).toBe('09→次年01');
});

it('finds the product and month that the rest of the screen shows', () => {
  const profile = { exchange: 'CZCE', productUnd: 'SR' };
  const sugar = { name: '白糖', symbol: 'sr', exchange: 'CZCE' };
  expect(deskSpreadProduct([sugar, { ...sugar, exchange: 'DCE' }], profile)).toBe(sugar);
  expect(deskSpreadProduct([sugar, { ...sugar }], profile)).toBeUndefined();
  const holds = (near_contract: string | null) =>
    deskSpreadContainsMonth({ near_contract, far_contract: null }, profile, '202605');
  expect(['SR605', 'CZCE.sr605', 'SR2605', 'czce.SR605', 'SR605C5000', 'SR609', null].map(holds)).toEqual([
    true,
    true,
    true,
    false,
    false,
    false,
    false,
  ]);
});

const point = (relative_day: number, spread: number | null) => ({
  relative_day,
  spread,
  trading_day: '2026-03-18',
});
const series: OverlaySeries[] = [
  { year: 2026, selected: true, points: [point(-40, 5), point(-39, 7), point(-38, null)] },
  { year: 2025, selected: false, points: [point(-60, 100), point(-30, -100)] },
];

it('keeps the days of the chart while years are hidden, and reads only what lies near the cursor', () => {
  const only2026 = overlayRanges(series, (year) => year === 2025);
  expect(only2026?.days).toEqual({ low: -60, high: -30 });
  expect(only2026?.values.high).toBeCloseTo(7.2);
  expect(overlayRanges(series, () => true)?.values).toEqual(overlayRanges(series, () => false)?.values);
  expect(latestPoint(series)?.spread).toBe(7);
  expect(series.map((year) => readingAt(year, -36)?.spread)).toEqual([7, undefined]);
  const days = { low: -60, high: -30 };
  expect([stepDay(null, 1, days), stepDay(null, -1, days)]).toEqual([-30, -31]);
});

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
});
afterEach(() => {
  vi.useRealTimers();
});

it('reads every 30 seconds, gives up after 90, and reports nothing once it is stopped', async () => {
  const events: string[] = [];
  let work = 0;
  const load = (signal: AbortSignal) =>
    new Promise<string>((resolve, reject) => {
      setTimeout(() => resolve(`after ${work}`), work);
      signal.addEventListener('abort', () => reject(new Error('aborted')));
    });
  const note = (text: string) => void events.push(text);
  const stop = pollInTurn({ load, onStart: () => note('start'), onData: note, onError: note });
  await vi.advanceTimersByTimeAsync(29_000);
  expect(events.splice(0)).toEqual(['start', 'after 0']);
  work = 40_000;
  await vi.advanceTimersByTimeAsync(1_000 + work);
  work = 100_000;
  await vi.advanceTimersByTimeAsync(1_000 + 90_000);
  expect(events.splice(0)).toEqual(['start', 'after 40000', 'start', '请求超时']);
  await vi.advanceTimersByTimeAsync(1_000);
  stop();
  await vi.advanceTimersByTimeAsync(200_000);
  expect(events).toEqual(['start']);
});
