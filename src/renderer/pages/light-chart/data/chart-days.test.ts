import { expect, it } from 'vitest';
import { TradingHours } from '@/shared-core/calendar/trading-hours';
import { formatTime, parseTime } from '@/shared-core/clock';
import { isJustBeforeOpen } from './before-open';
import { axisTimes, dayCloses, joinTimes } from './chart-axis';

const GOLD = {
  session: '2100F-0230,0900-1015,1030-1130,1330-1500',
  session_holidays: '20260101,20260102,20260216',
};
const at = (text: string) => parseTime(text)!;
const hours = TradingHours.of(GOLD)!;
const edges = (times: readonly number[]) =>
  [times[0]!, times.at(-1)!].map((time) => formatTime(time, 'MM-DD HH:mm'));

it.each([
  ['through the day', '2026-03-18 14:55:00', '03-17 21:00', '03-18 15:00'],
  ['after the close', '2026-03-18 20:59:59', '03-17 21:00', '03-18 15:00'],
  ['from the evening on', '2026-03-18 21:00:00', '03-18 21:00', '03-19 15:00'],
  ['after midnight', '2026-03-19 00:10:00', '03-18 21:00', '03-19 15:00'],
  ['on a Saturday', '2026-03-21 12:00:00', '03-20 21:00', '03-23 15:00'],
])('shows the trading day whole, %s', (_name, now, first, last) => {
  const times = axisTimes(hours, '1', at(now));
  expect(edges(times)).toEqual([first, last]);
  expect(times).toHaveLength(331 + 76 + 61 + 91);
});

it('has five days with their ends between them, and days by their dates', () => {
  const now = at('2026-03-18 10:00:00');
  expect(edges(axisTimes(hours, '5', now))).toEqual(['03-11 21:00', '03-18 15:00']);
  expect(dayCloses(hours, '5', now).map((time) => formatTime(time, 'DD HH'))).toEqual([
    '12 15',
    '13 15',
    '16 15',
    '17 15',
  ]);
  const days = axisTimes(hours, '1D', now);
  expect([days.length, days.at(-1)]).toEqual([300, Date.UTC(2026, 2, 18)]);
});

it('has one place for the end of a session and the start of the next', () => {
  const adjoining = TradingHours.of({ session: '0930-1130,1130-1500' })!;
  expect(axisTimes(adjoining, '1', at('2026-03-18 10:00:00'))).toHaveLength(331);
});

it('makes room for other times, and none before the first bar', () => {
  const axis = [1, 2, 3];
  expect(joinTimes(axis, [2, 3])).toBe(axis);
  expect(joinTimes(axis, [5, 2, 4], 2)).toEqual([2, 3, 4, 5]);
});

it.each([
  ['2026-03-18 20:57:00', false],
  ['2026-03-18 20:57:01', true],
  ['2026-03-18 21:00:00', false],
  ['2026-03-19 08:58:00', true],
  // No evening opens before a holiday, a break's end is no opening, and a Saturday has none.
  ['2025-12-31 20:58:00', false],
  ['2026-03-18 13:29:00', false],
  ['2026-03-21 20:58:00', false],
])('tells at %s whether the market is about to open: %s', (now, isBefore) => {
  expect(isJustBeforeOpen(GOLD, at(now))).toBe(isBefore);
});
