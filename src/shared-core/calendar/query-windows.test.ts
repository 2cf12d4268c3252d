/*
 * Checks the query windows, the filling of unfinished series, the skew filter, the order of
 * favourite frequencies and the lookup of a session's open. The cases pass fixed times instead of
 * the system clock, so the results do not depend on when they run.
 */
import { describe, expect, it } from 'vitest';
import { parseTime } from '../clock';
import { orderFavoriteChartFreqs } from './chart-timeframes';
import {
  buildTimeSeriesQueryWindow,
  buildTimeSeriesQueryWindowFromUnixSeconds,
  buildTrailingMarketCloseTimes,
} from './query-windows';
import { parseSessionConfig } from './session-config';
import { getSessionOpenTime } from './session-open';
import { filterSkewPointsOutsideOpenWindow } from './skew-open-window';

/**
 * Unreadable text becomes NaN, which keeps the type a plain number.
 */
const at = (text: string) => parseTime(text) ?? Number.NaN;

it('asks for the days before now, coarser the longer', () => {
  expect(buildTimeSeriesQueryWindow('7d', at('2024-03-08 10:15:30'))).toEqual({
    startTime: '2024-03-01 00:00:00',
    endTime: '2024-03-08 10:15:30',
    freq: '30m',
  });
  const hours = (count: number) =>
    buildTimeSeriesQueryWindowFromUnixSeconds({ from: 0, to: count * 3600 }).freq;
  // Spans are cut to whole days: 23 hours count as 0 days and give 5m, 15 days still give 30m, and
  // 16 give 60m.
  expect([23, 15 * 24, 16 * 24].map(hours)).toEqual(['5m', '30m', '60m']);
  expect(() => buildTimeSeriesQueryWindowFromUnixSeconds({ from: 5, to: 5 })).toThrow(
    '无效的分时查询时间窗口',
  );
});

// Steps of 5 minutes start after the last point. At 14:58 that yields 14:55, and 15:00 only when
// filling to the close. Over noon, 11:35 to 13:00 are left out because no trading period ends
// there.
it.each([
  ['up to now', '2025-01-15 14:50:00', false, '2025-01-15 14:58', ['2025-01-15 14:55:00']],
  [
    'up to the close',
    '2025-01-15 14:50:00',
    true,
    '2025-01-15 14:58',
    ['2025-01-15 14:55:00', '2025-01-15 15:00:00'],
  ],
  [
    'over the break at noon',
    '2025-01-15 11:25:00',
    false,
    '2025-01-15 13:12',
    ['2025-01-15 11:30:00', '2025-01-15 13:05:00', '2025-01-15 13:10:00'],
  ],
  ['never from another day', '2025-01-14 14:50:00', true, '2025-01-15 14:58', []],
])('fills a series %s', (_name, last, fillUntilClose, now, expected) => {
  // The latest readable time is the starting point, so the unreadable entry must be skipped
  // without spoiling the result.
  const times = ['2025-01-14 09:00:00', last, 'unreadable'];
  expect(buildTrailingMarketCloseTimes({ times, freq: '5m', fillUntilClose, now: at(now) })).toEqual(
    expected,
  );
});

describe('skew points just after the open', () => {
  const left = (session: string, exchange: string, times: string[]) => {
    // The points carry epoch seconds, with the clock time written as if it were UTC.
    const points = times.map((time) => ({ time: Date.parse(`2025-01-15T${time}Z`) / 1000, name: time }));
    return filterSkewPointsOutsideOpenWindow(points, parseSessionConfig(session), exchange).map(
      (p) => p.name,
    );
  };

  it('are dropped at the main opens only', () => {
    const commodity = '2100F-0230,0900-1015,1030-1130,1330-1500';
    // The morning's limit is exact to the second: 09:10:59 goes, 09:11:00 stays. The reopening
    // after the 10:15 break drops nothing, so 10:31:00 stays too.
    expect(left(commodity, 'DCE', ['09:10:59', '09:11:00', '10:31:00', '21:05:00'])).toEqual([
      '09:11:00',
      '10:31:00',
    ]);
    expect(left('0930-1130,1300-1500', 'CFFEX', ['09:32:00', '09:33:00'])).toEqual(['09:33:00']);
  });
});

it('puts chosen frequencies in their order', () => {
  // The unknown 7m and the second 5m both disappear.
  expect(orderFavoriteChartFreqs(['1D', '5m', '7m', '5m'])).toEqual(['5m', '1D']);
});

it.each([
  ['2025-01-15 10:20', '2025-01-15 09:00:00'],
  ['2025-01-15 21:00', '2025-01-15 21:00:00'],
  ['2025-01-16 00:30', '2025-01-15 21:00:00'],
])('finds the open before %s', (time, open) => {
  // Text and instant must give the same open. At 00:30 it is still the previous evening's 21:00.
  expect([time, at(time)].map(getSessionOpenTime)).toEqual([open, open]);
});
