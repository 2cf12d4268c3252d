import { DateTime } from 'luxon';
import { afterEach, describe, expect, it } from 'vitest';
import { ClockContext, EngineClock } from './clock-context';
import { Expiration } from './expiration';
import { MarketSchedule, StrategyStatus } from './market-schedule';
import { RateCalculator } from './rate-calculator';
import { SessionWindow, TimeOfDay } from './session-window';

const zone = 'Asia/Shanghai';
const at = (text: string) => DateTime.fromISO(text, { zone });
const schedule = MarketSchedule.fromDto({ tz: zone, r: '9:00-15:00', e: '9:00-11:30' });
const night = MarketSchedule.fromDto({ tz: zone, r: '21:00-2:30' });
const series = { lastTradeDate: at('2025-06-20T15:00') };

afterEach(() => {
  while (ClockContext.current) ClockContext.current.dispose();
});

describe('session texts', () => {
  it('read back as they are written', () => {
    for (const text of ['9:30', '21:00', '15:00:05']) expect(String(TimeOfDay.fromString(text))).toBe(text);
    expect(String(SessionWindow.fromString('21:00-2:30'))).toBe('21:00-2:30');
  });

  it.each(['9', '1:2:3:4', 'x:30', ''])('refuse the time "%s"', (text) => {
    expect(() => TimeOfDay.fromString(text)).toThrow('Invalid time of day string');
  });

  it('refuse half a session', () => {
    expect(() => SessionWindow.fromString('9:30')).toThrow('Invalid session string');
  });
});

describe('schedule', () => {
  it('starts a session across midnight on the evening before', () => {
    const [session] = night.getTradingDay(series, at('2025-06-17T12:00')).sessions;
    expect(session?.start.toISO()).toBe('2025-06-16T21:00:00.000+08:00');
    expect(session?.end.toISO()).toBe('2025-06-17T02:30:00.000+08:00');
  });

  it('is closed at weekends and takes the expiration session on the last trading day', () => {
    expect(schedule.getTradingDay(series, at('2025-06-21'))).toMatchObject({
      type: StrategyStatus.Closed,
      sessions: [],
      length: 0,
    });
    expect(schedule.getTradingDay(series, at('2025-06-20')).length).toBeCloseTo(2.5 / 24, 10);
  });

  it('cuts sessions to the bounds and drops what lies outside', () => {
    const day = at('2025-06-17');
    expect(schedule.getTradingDay(series, day, at('2025-06-17T14:00')).length).toBeCloseTo(1 / 24, 10);
    expect(schedule.getTradingDay(series, day, at('2025-06-17T15:00')).sessions).toEqual([]);
  });

  it('lists the days from now on, weekends included', () => {
    new ClockContext(at('2025-06-13T14:00'));
    const days = schedule.getTradingDaysBetween(series, at('2025-06-13'), at('2025-06-16T10:00'));
    expect(days.map((day) => Math.round(day.length * 24))).toEqual([1, 0, 0, 1]);
  });

  it('finds the nearest open day, the later one first', () => {
    new ClockContext(at('2025-06-01'));
    const isOpen = (day: { type: StrategyStatus }) => day.type === StrategyStatus.Normal;
    const nearest = (date: string) =>
      schedule.findNearestTradingDayMatch(series, at(date), isOpen)?.date.toISODate();
    expect(nearest('2025-06-15')).toBe('2025-06-16');
    expect(nearest('2025-06-14')).toBe('2025-06-13');
    expect(schedule.findNearestTradingDayMatch(series, at('2025-06-15'), () => false)).toBeUndefined();
  });

  it.each([
    ['2025-06-17T08:00', [true, false, false]],
    ['2025-06-17T10:00', [false, true, false]],
    ['2025-06-17T15:00', [false, false, true]],
    ['2025-06-21T10:00', [false, false, true]],
  ])('knows before, during and after hours at %s', (now, expected) => {
    new ClockContext(at(now));
    expect([schedule.isBeforeOpen, schedule.isMarketHours, schedule.isAfterClose]).toEqual(expected);
  });
});

it('holds the clock in nested order', () => {
  const outer = new ClockContext('2025-06-20T10:00:00+08:00');
  const inner = new ClockContext(at('2025-06-21'));
  expect(ClockContext.current).toBe(inner);
  inner.dispose();
  expect(ClockContext.current).toBe(outer);
  expect(EngineClock.now.toISO()).toBe('2025-06-20T10:00:00.000+08:00');
});

describe('expirations', () => {
  it('read both lengths and lost zeroes, one instance for each text', () => {
    const june = Expiration.of('250620');
    expect(june).toMatchObject({ year: 2025, month: 6, day: 20, value: 250620, string: '250620' });
    expect(june.toDisplayString()).toBe('6/20/25');
    expect(Expiration.of('250620')).toBe(june);
    expect(Expiration.of('20250620').string).toBe('250620');
    expect(Expiration.of(50620).string).toBe('050620');
    expect(june.toDate(zone).toISO()).toBe('2025-06-20T00:00:00.000+08:00');
  });

  it.each([
    ['2506', 'Invalid expiration: 2506'],
    ['25June', 'Invalid expiration: 25June'],
    ['21010620', 'Invalid year'],
    ['251320', 'Invalid month'],
    ['250632', 'Invalid day'],
  ])('refuse %s', (text, message) => {
    expect(() => Expiration.of(text)).toThrow(message);
  });

  it('are dated on the exchange clock', () => {
    new ClockContext('2025-06-20T17:00:00Z');
    expect(Expiration.fromDte(0).string).toBe('250621');
    expect(Expiration.fromDte(30).string).toBe('250721');
  });
});

describe('rate curve', () => {
  it('is linear between terms and flat outside', () => {
    const curve = RateCalculator.fromDto({ '1y': 0.02, '1d': 0.015, '1m': 0.017 });
    expect(curve.getRate(15)).toBeCloseTo(0.0159655, 7);
    expect([0.5, 30, 400].map((dte) => curve.getRate(dte))).toEqual([0.015, 0.017, 0.02]);
    expect(RateCalculator.fromDto({}).getRate(30)).toBe(0);
    expect(() => RateCalculator.fromDto({ ON: 0.01 })).toThrow('Unsupported rate period format: ON');
  });
});
