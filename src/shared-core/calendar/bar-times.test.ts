import { describe, expect, it } from 'vitest';
import { formatTime, parseTime } from '../clock';
import { alignTimeToPeriodEnd, alignTimeToPeriodEndByClock, alignTimeToPeriodStart } from './bar-times';
import { createOrUpdateBarAsync } from './realtime-bars';
import { parseSessionConfig } from './session-config';

const at = (text: string) => parseTime(text) ?? Number.NaN;
const sessionConfig = parseSessionConfig('2100F-0230,0900-1015,1030-1130,1330-1500');
const holidaysSet = new Set<string>();
const night = { sessionConfig, holidaysSet, hasNightTrading: true };

it.each([
  ['10:14:59', '10:15'],
  ['10:15:00', '10:15'],
  ['10:20:00', '10:30'],
  ['10:30:00', '11:00'],
  ['10:30:01', '11:00'],
  ['09:00:00', '09:30'],
  ['14:59:59', '15:00'],
])('ends the half hour of %s at %s', (time, end) => {
  expect(alignTimeToPeriodEnd(at(`2025-01-15 ${time}`), '30', night)).toBe(at(`2025-01-15 ${end}`));
});

it.each([
  ['2025-01-17 22:07', true, '2025-01-17 23:00'],
  ['2025-01-18 02:20', true, '2025-01-18 02:30'],
  ['2025-01-15 02:20', true, '2025-01-15 02:30'],
  ['2025-01-17 22:07', false, '2025-01-17 23:00'],
])('ends the hour of %s (night trading %s) at %s', (time, hasNightTrading, end) => {
  expect(alignTimeToPeriodEnd(at(time), '60', { ...night, hasNightTrading })).toBe(at(end));
});

it('aligns by the clock alone', () => {
  const noon = at('2025-01-15 10:00:00');
  expect(alignTimeToPeriodEndByClock(noon, 5)).toBe(noon);
  expect(alignTimeToPeriodEndByClock(noon + 1, 5)).toBe(at('2025-01-15 10:05'));
  expect(alignTimeToPeriodEndByClock(at('2025-01-15 23:58'), 5)).toBe(at('2025-01-16'));
  expect(alignTimeToPeriodEnd(at('2025-01-15 10:20:30'), '1', night)).toBe(at('2025-01-15 10:21'));
  const starts = ['15', '60', '240', '1D'].map((r) => alignTimeToPeriodStart(at('2025-01-15 10:44'), r));
  expect(starts.map((time) => formatTime(time).slice(11, 16))).toEqual(['10:30', '10:00', '08:00', '00:00']);
});

describe('live bars', () => {
  const daily = (
    time: string,
    lastBar?: { time: number; open: number; high: number; low: number; close: number },
  ) =>
    createOrUpdateBarAsync({
      price: 101,
      resolution: '1D',
      baseTime: at(time),
      sessionConfig,
      holidaysSet,
      lastBar,
    });

  it.each([
    ['the day', '2025-01-15 15:00', '2025-01-15'],
    ['the hours after midnight', '2025-01-15 00:30', '2025-01-15'],
    ['a Friday evening', '2025-01-17 22:00', '2025-01-20'],
    ['the Saturday after it', '2025-01-18 00:30', '2025-01-20'],
  ])('stamp %s with the trading day', async (_name, time, day) => {
    expect((await daily(time)).bar.time).toBe(Date.parse(day));
  });

  it("never write a night's price into the finished day", async () => {
    const tuesday = { time: Date.parse('2025-01-14'), open: 90, high: 95, low: 85, close: 92 };
    const wednesday = await daily('2025-01-15 00:30', tuesday);
    expect(wednesday).toEqual({
      bar: { time: Date.parse('2025-01-15'), open: 101, high: 101, low: 101, close: 101, volume: 0 },
      isNewBar: true,
    });
    const friday = await daily('2025-01-17 22:00');
    expect(await daily('2025-01-18 00:30', friday.bar)).toMatchObject({ bar: friday.bar, isNewBar: false });
  });

  const minute = { sessionConfig, holidaysSet, resolution: '5' };
  const lastBar = {
    time: at('2025-01-15 15:00'),
    open: 100,
    high: 102,
    low: 99,
    close: 100,
    volume: 7,
    oi: 3,
  };

  it('grow with each price and keep what else they carry', async () => {
    const grown = await createOrUpdateBarAsync({
      ...minute,
      lastBar,
      price: 103,
      baseTime: at('2025-01-15 14:57'),
    });
    expect(grown).toEqual({ bar: { ...lastBar, high: 103, close: 103 }, isNewBar: false });
  });

  it('take the closing snapshot into the last bar', async () => {
    const baseTime = at('2025-01-15 15:00') + 500;
    for (const resolution of ['1', '5']) {
      const { isNewBar } = await createOrUpdateBarAsync({
        ...minute,
        resolution,
        lastBar,
        price: 98,
        baseTime,
      });
      expect(isNewBar).toBe(false);
    }
  });

  it('start anew for single values, later periods and ticks from before', async () => {
    const next = (time: string, isVolatilityData = false) =>
      createOrUpdateBarAsync({ ...minute, lastBar, price: 20, baseTime: at(time), isVolatilityData });
    expect((await next('2025-01-15 14:57', true)).bar).toEqual({
      time: lastBar.time,
      open: 20,
      high: 20,
      low: 20,
      close: 20,
      volume: 0,
    });
    expect(await next('2025-01-15 21:01')).toMatchObject({ isNewBar: true });
    expect(await next('2025-01-15 14:50')).toMatchObject({ isNewBar: true, needsResetCache: true });
  });
});
