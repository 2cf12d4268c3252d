import { expect, it } from 'vitest';
import { shanghaiTime } from '@/shared-core/clock';
import { describeBarAt } from './bar-at-time';

const at = (day: number, hour: number) => shanghaiTime(2026, 3, day, hour);
const bar = (time: number, close: number) => ({
  time,
  open: close,
  high: close,
  low: close,
  close,
  volume: 5,
});
const BARS = [bar(at(17, 10), 102), bar(at(17, 15), 110), bar(at(18, 10), 99), bar(at(18, 11), 121)];
const SURROUNDINGS = {
  mode: '5',
  closes: [at(17, 15)],
  firstPreClose: 100,
  volatilities: { volatility: [{ time: at(18, 11), value: 12.5 }], skew: [{ time: at(18, 10), value: 0 }] },
} as const;

it.each([
  ['the day before the first', at(17, 15), 10],
  ['the last price of the day before', at(18, 10), -10],
  ['and not the bar before', at(18, 11), 10],
])('compares a bar with %s', (_name, time, change) => {
  expect(describeBarAt(BARS, time, SURROUNDINGS)?.priceChangePercent).toBe(change);
});

it('tells what else is known of the time, and nothing where nobody traded', () => {
  expect(describeBarAt(BARS, at(18, 11), SURROUNDINGS)).toMatchObject({
    time: '03-18 11:00',
    volatility: 12.5,
  });
  const quiet = describeBarAt(BARS, at(18, 10), SURROUNDINGS);
  expect([quiet?.skew, quiet && 'volatility' in quiet]).toEqual([0, false]);
  expect(describeBarAt(BARS, at(18, 12), SURROUNDINGS)).toBeUndefined();
});
