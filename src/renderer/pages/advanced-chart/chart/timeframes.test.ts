import { expect, it } from 'vitest';
import type { ChartFreq } from '@/shared-core/calendar/chart-timeframes';
import { TradingHours } from '@/shared-core/calendar/trading-hours';
import { daysOfTimeframe, freqWithRoom, type Timeframe } from './timeframes';

const MEAL = '2100F-2300,0900-1015,1030-1130,1330-1500';
const GOLD = '2100F-0230,0900-1015,1030-1130,1330-1500';
const EGGS = '0900-1015,1030-1130,1330-1500';

it.each([
  ['fits', MEAL, '5m', '2W', 700, '5m'],
  ['has too many bars', MEAL, '5m', '2W', 680, '15m'],
  ['has too many of two periods', MEAL, '5m', '1M', 400, '30m'],
  ['has too many hours', MEAL, '5m', '1Y', 1200, '1D'],
  ['has too many days', MEAL, '1D', '1Y', 100, '1D'],
  ['is short', MEAL, '1D', '1D', 1200, '1D'],
  ['has long nights', GOLD, '1m', '1D', 400, '5m'],
  ['has no nights', EGGS, '1m', '1D', 400, '1m'],
] satisfies [string, string, ChartFreq, Timeframe, number, ChartFreq][])(
  'takes the next longer period with room for a range: one that %s',
  (_, session, freq, timeframe, room, taken) => {
    const hours = TradingHours.of({ session })!;
    const end = Date.parse('2026-03-18T15:00+08:00');
    expect(freqWithRoom(freq, room, { days: daysOfTimeframe(timeframe), end, hours })).toBe(taken);
  },
);

it.each([
  ['the morning after a weekend', '2026-03-16T09:30', 30],
  ['the afternoon before a morning', '2026-03-18T10:35', 345],
])('counts the minutes of a day: %s', (_, time, minutes) => {
  const range = { days: 1, end: Date.parse(`${time}+08:00`), hours: TradingHours.of({ session: MEAL })! };
  expect([minutes, minutes - 1].map((room) => freqWithRoom('1m', room, range))).toEqual(['1m', '5m']);
});
