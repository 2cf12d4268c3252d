import { expect, it } from 'vitest';
import { CHART_FREQS, CHART_WINDOWS } from '@/shared-core/calendar/chart-timeframes';
import { MINUTE_MS, parseTime, shanghaiTime } from '@/shared-core/clock';
import { buildDayBoundaryMs, countBarsUntil, displayBarForEventTs, minuteBarIndexAt } from './chart-bar';
import { parseMarketChartPrefs, patchMarketChartPrefs } from './chart-prefs';
import { resolveWindowForFreq, timeframeLimitTitle } from './timeframes';

const at = (hour: number, minute = 0) => shanghaiTime(2026, 3, 18, hour, minute);

it('finds the bars of past moments and events in a day that begins in the evening', () => {
  const bars = [at(21, 1) - 24 * 60 * MINUTE_MS, at(9, 1), at(9, 3), at(10)].map((time) => ({
    time,
    open: 1,
    high: 1,
    low: 1,
    close: 1,
  }));
  expect([-1, 0, 1, 721, 722, 778, 779.1, 780].map((minute) => countBarsUntil(bars, minute))).toEqual([
    1, 1, 1, 2, 2, 3, 4, 4,
  ]);
  const barOf = (ts: string) => bars.indexOf(displayBarForEventTs(bars, ts)!);
  expect(['21:01', '09:02', '09:03', '10:01'].map(barOf)).toEqual([0, 2, 2, -1]);
  // Nothing was traded between 9:01 and 9:02, nor after 10:00.
  const moments = [at(9), at(9, 1), at(9, 2) + 59_000, at(10)];
  expect(moments.map((moment) => minuteBarIndexAt(bars, moment))).toEqual([1, -1, 2, -1]);
});

it('finds the window for a frequency, and says why one cannot be had', () => {
  const windows = CHART_FREQS.map((freq) =>
    CHART_WINDOWS.map((window) => resolveWindowForFreq(freq, window)).join(' '),
  );
  expect(windows).toEqual([
    '1D 1W 1W 1W 1W 1W',
    '1W 1W 1W 1W 1W 1W',
    '1W 1W 1M 1M 1M 1M',
    '1W 1W 1M 1M 1M 1M',
    '1W 1W 1M 3M 3M 3M',
    '1W 1W 1M 3M YTD 1Y',
  ]);
  expect([
    timeframeLimitTitle('5m', '1M'),
    timeframeLimitTitle('1D', '1D'),
    timeframeLimitTitle('1h', '1W'),
  ]).toEqual(['5分钟最长可看1周', '日线至少看1周', undefined]);
});

it('mends stored settings field by field, and lets a frequency bring its window', () => {
  const stored = {
    window: '1D',
    freq: '1h',
    mode: 'area',
    ivVisible: false,
    enabledStudies: ['rsi', 'x'],
    favoriteFreqs: ['1D', '5m', 7],
  };
  const prefs = parseMarketChartPrefs(stored);
  expect(prefs).toEqual({
    window: '1D',
    freq: '1m',
    mode: 'baseline',
    ivVisible: false,
    volumeVisible: true,
    enabledStudies: ['rsi'],
    favoriteFreqs: ['5m', '1D'],
  });
  expect(patchMarketChartPrefs(prefs, { freq: '1h' })).toMatchObject({ freq: '1h', window: '1W' });
  expect(patchMarketChartPrefs(prefs, { window: '1Y' })).toMatchObject({ freq: '1D', window: '1Y' });
});

it('draws a line between trading days, however few bars they have', () => {
  const barAt = (text: string) => ({ time: parseTime(text)!, open: 1, high: 1, low: 1, close: 1 });
  const bars = [
    ...['2026-03-17 10:05:00', '2026-03-18 10:30:00', '2026-03-20 09:05:00'],
    // Friday evening belongs to Monday.
    ...['2026-03-20 21:05:00', '2026-03-21 00:10:00', '2026-03-23 09:05:00', '2026-03-24 11:00:00'],
  ].map(barAt);
  expect(buildDayBoundaryMs(bars)).toEqual([1, 2, 3, 6].map((index) => bars[index]!.time));
});
