import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { dayCode, formatTime, parseTime, TIME_FORMATS } from '../clock';
import { getNextSessionOpenTime } from './next-session-open';
import { findNightSessionRange, resolveCurrentTradingDay } from './night-sessions';
import { isPreMarketTime } from './pre-market';
import { getRecentSessionDisplayRanges } from './recent-sessions';
import { parseSessionConfig } from './session-config';
import { isTimeInDisplayRanges } from './session-ranges';
import * as TradingDayUtils from './trading-day-utils';
import { collectTradingDays } from './trading-days';

/** January 2025: the 1st is a Wednesday; Thursday the 9th stands in for a holiday in mid-week. */
const at = (text: string) => parseTime(text) ?? Number.NaN;
const NIGHT = parseSessionConfig('2100F-0230,0900-1015,1030-1130,1330-1500');
const SHORT_NIGHT = parseSessionConfig('2100F-2300F,0900-1015,1030-1130,1330-1500');
const SHORT_FRIDAY = { start: '2025-01-10 21:00', end: '2025-01-10 23:00' };
const DAY = parseSessionConfig('0900-1015,1030-1130,1330-1500');
const NO_HOLIDAYS = new Set<string>();
const machineZone = process.env.TZ;

describe.each(['UTC', 'Asia/Shanghai', 'America/New_York'])('on a machine in %s', (zone) => {
  beforeAll(() => {
    process.env.TZ = zone;
  });
  afterAll(() => {
    if (machineZone === undefined) delete process.env.TZ;
    else process.env.TZ = machineZone;
  });

  it.each([
    ['Friday evening → Monday', '2025-01-10 21:30', [], '20250113'],
    ['Friday evening before a closed Monday → Tuesday', '2025-01-10 21:30', ['20250113'], '20250114'],
    ['Saturday after midnight → Friday', '2025-01-11 00:30', [], '20250110'],
    ['Sunday evening stays', '2025-01-12 22:00', [], '20250112'],
    ['Tuesday after midnight', '2025-01-14 01:00', [], '20250114'],
    ['Tuesday before the night opens', '2025-01-14 20:59', [], '20250114'],
    ['Tuesday evening → Wednesday', '2025-01-14 21:00', [], '20250115'],
    [
      'the evening before a holiday in mid-week → the day after it',
      '2025-01-08 21:00',
      ['20250109'],
      '20250110',
    ],
    ['a holiday itself → the day before it', '2025-01-09 10:00', ['20250109'], '20250108'],
    ['last evening of a year', '2024-12-31 21:00', ['20250101'], '20250102'],
    ['first morning of a year', '2025-01-02 09:00', ['20250101'], '20250102'],
  ])('places %s', (_name, moment, holidays, day) => {
    expect(dayCode(resolveCurrentTradingDay(NIGHT, new Set(holidays), true, at(moment)))).toBe(day);
  });

  it('knows no evening without night trading', () => {
    const day = (moment: string) => dayCode(resolveCurrentTradingDay(DAY, NO_HOLIDAYS, false, at(moment)));
    expect(['2025-01-10 22:00', '2025-01-11 12:00', '2025-01-13 08:00'].map(day)).toEqual([
      '20250110',
      '20250110',
      '20250113',
    ]);
  });

  it('links a night session to its day, and drops it before a holiday but not before a weekend', () => {
    const night = (day: string, holidays: string[] = []) =>
      findNightSessionRange(at(day), NIGHT, new Set(holidays));
    expect(night('2025-01-13')).toEqual({ start: '2025-01-10 21:00', end: '2025-01-11 02:30' });
    expect(night('2025-01-10', ['20250109'])).toBeNull();
    expect(night('2025-01-14', ['20250113'])).toBeNull();
  });

  const MON = { start: '2025-01-13 21:00', end: '2025-01-14 02:30' };
  const TUE = { start: '2025-01-14 21:00', end: '2025-01-15 02:30' };
  const WED = { start: '2025-01-15 21:00', end: '2025-01-16 02:30' };
  const FRI = { start: '2025-01-17 21:00', end: '2025-01-18 02:30' };
  const day = (date: string) => [
    { start: `${date} 09:00`, end: `${date} 10:15` },
    { start: `${date} 10:30`, end: `${date} 11:30` },
    { start: `${date} 13:30`, end: `${date} 15:00` },
  ];
  const tuesday = [MON, ...day('2025-01-14')];
  const wednesday = [TUE, ...day('2025-01-15')];
  const thursday = [WED, ...day('2025-01-16')];

  it.each([
    ['during the day', '2025-01-15 10:00', [], [tuesday, wednesday]],
    ['before the open', '2025-01-15 05:00', [], [tuesday, [TUE]]],
    ['while the evening runs', '2025-01-15 22:00', [], [tuesday, [WED]]],
    ['after midnight', '2025-01-16 00:30', [], [wednesday, [WED]]],
    ['on a Saturday', '2025-01-18 10:00', [], [thursday, [FRI]]],
    [
      'on a Saturday before a closed Monday',
      '2025-01-18 10:00',
      ['20250120'],
      [thursday, [{ start: '2025-01-16 21:00', end: '2025-01-17 02:30' }, ...day('2025-01-17')]],
    ],
  ])('shows the last two trading days %s', (_name, now, holidays, expected) => {
    expect(getRecentSessionDisplayRanges(NIGHT, 2, holidays, at(now))).toEqual(expected);
  });

  it.each([
    ['Monday', '2025-01-13 23:30', [], [{ start: '2025-01-13 21:00', end: '2025-01-13 23:00' }]],
    ['Monday before a holiday', '2025-01-13 23:30', ['20250114'], [SHORT_FRIDAY, ...day('2025-01-13')]],
    ['Tuesday', '2025-01-14 23:30', [], [{ start: '2025-01-14 21:00', end: '2025-01-14 23:00' }]],
  ])('shows the %s itself once its night has closed', (_name, now, holidays, expected) => {
    expect(getRecentSessionDisplayRanges(SHORT_NIGHT, 1, holidays, at(now))).toEqual([expected]);
  });

  it('shows the day before until a product without night trading opens', () => {
    const recent = (now: string) =>
      getRecentSessionDisplayRanges(DAY, 2, [], at(now)).map((r) => r[0]?.start);
    expect(recent('2025-01-15 08:00')).toEqual(['2025-01-14 09:00', '2025-01-14 09:00']);
    expect(recent('2025-01-15 09:00')).toEqual(['2025-01-14 09:00', '2025-01-15 09:00']);
  });

  it.each([
    ['2025-01-15 08:00', '2025-01-15 09:00', 'day'],
    ['2025-01-15 12:00', '2025-01-15 13:30', 'day'],
    ['2025-01-15 16:00', '2025-01-15 21:00', 'night'],
    ['2025-01-15 21:30', null, null],
    ['2025-01-18 12:00', null, null],
  ])('finds the next open after %s', (now, open, type) => {
    const next = getNextSessionOpenTime(NIGHT, at(now));
    expect(next.nextOpen && formatTime(next.nextOpen, TIME_FORMATS.MINUTE)).toBe(open);
    expect(next.type).toBe(type);
  });

  it('tells the time before a session from the sessions and the lunch break', () => {
    const isPreMarket = (time: string) => isPreMarketTime(NIGHT, [], at(`2025-01-15 ${time}`));
    expect(['00:30', '08:59', '15:01', '20:59'].filter((time) => !isPreMarket(time))).toEqual([]);
    expect(['09:00', '12:00', '15:00', '21:00'].filter(isPreMarket)).toEqual([]);
    expect(isPreMarketTime(NIGHT, [], at('2025-01-18 08:00'))).toBe(false);
  });
});

it('searches thirty dates for a trading day and no more', () => {
  const closed = (count: number) =>
    new Set(Array.from({ length: count }, (_, i) => dayCode(at('2025-01-15') - i * 86_400_000)));
  const nearest = (count: number) =>
    dayCode(TradingDayUtils.findNearestTradingDay(at('2025-01-15'), NIGHT, closed(count)));
  expect(nearest(29)).toBe('20241217');
  expect(() => nearest(30)).toThrow('无法找到最近交易日（向过去，最大尝试 30 次）');
});

it('collects trading days in ascending order', () => {
  const days = collectTradingDays(at('2025-01-13'), 3, NIGHT, NO_HOLIDAYS);
  expect(days.map(dayCode)).toEqual(['20250109', '20250110', '20250113']);
});

it('counts both ends of a session in', () => {
  const ranges = [{ start: '2025-01-15 09:00', end: '2025-01-15 10:15' }];
  const inside = ['09:00', '10:15'].map((time) => isTimeInDisplayRanges(at(`2025-01-15 ${time}`), ranges));
  expect(inside).toEqual([true, true]);
  expect(isTimeInDisplayRanges(at('2025-01-15 10:16'), ranges)).toBe(false);
});

describe('session strings', () => {
  const ranges = (text: string) => parseSessionConfig(text)[0]?.sessions.map((s) => `${s.start}-${s.end}`);

  it.each([
    ['2100F-0230,0900-1015,1030-1130,1330-1500', ['2100-0230', '0900-1015', '1030-1130', '1330-1500']],
    ['2100F-0101,0900-1016,1030-1131,1330-1501', ['2100-0100', '0900-1015', '1030-1130', '1330-1500']],
    [
      '2100F3-2301F3,0900-1016,1030-1131,1330-1501:2|2100F-2301F,0900-1016,1030-1131,1330-1501:3456',
      ['2100-2300', '0900-1015', '1030-1130', '1330-1500'],
    ],
    ['0932-1015-1100', ['0931-1015']],
  ])('reads %s', (text, expected) => {
    expect(ranges(text)).toEqual(expected);
  });

  it('refuses an empty one', () => {
    expect(() => parseSessionConfig('')).toThrow('时间区间格式错误，期望 xxxx-yyyy，实际为: ');
  });
});
