import { startOfDay } from '@/shared-core/clock';
import { type MarketMoment, type SessionTable, sessionsOf } from '../calendar/sessions';
import { codeOfDay, type DayNumber, dateOfDay, dayOnOrAfter } from '../calendar/trading-days';
import type { DayBar } from '../futures/underlying-market';
import { type MinuteTable, mergeMinutes, type TickBar } from './minute-table';
import { periodsBetween } from './periods';

/** Minutes of an intraday bar, or whole trading days. */
export type Resolution = number | '1D';

export interface PriceBar extends DayBar {
  /** The instant at which the bar's period ends; a daily bar's trading day at midnight. */
  time: number;
}

/** Whatever has a price: a future, a fund or an option. */
export interface PriceSource {
  sessions: SessionTable;
  firstDay: DayNumber;
  lastDay: DayNumber;
  toPrice: (ticks: number) => number;
  dayOf: (day: DayNumber) => MinuteTable;
  /** The minute in which the market stands, as far as it has come. */
  progressAt: (moment: MarketMoment) => TickBar;
  /** A finished trading day. */
  totalOf: (day: DayNumber) => TickBar;
  previousCloseOf: (day: DayNumber) => number;
  /** Lots open when so many have been traded since the day began. */
  interestAfter: (day: DayNumber, lots: number) => number;
}

export interface TimeSpan {
  from: number;
  to: number;
}

export function priceBars(
  source: PriceSource,
  resolution: Resolution,
  span: TimeSpan,
  now: MarketMoment,
): PriceBar[] {
  return resolution === '1D' ? dayBars(source, span, now) : minuteBars(source, resolution, span, now);
}

function minuteBars(
  source: PriceSource,
  minutes: number,
  { from, to }: TimeSpan,
  now: MarketMoment,
): PriceBar[] {
  return periodsBetween(source.sessions, minutes, from, to, now).flatMap((period) => {
    const { day, firstMinute, endMinute, isRunning } = period;
    if (day < source.firstDay || day > source.lastDay) return [];
    const running = isRunning ? source.progressAt(now) : undefined;
    const table = source.dayOf(day);
    const bar = mergeMinutes(table, firstMinute, endMinute, running);
    const lots = (table.volume[firstMinute - 1] ?? 0) + (bar?.volume ?? 0);
    return bar ? [toPriceBar(source, day, period.end, bar, lots)] : [];
  });
}

function dayBars(source: PriceSource, { from, to }: TimeSpan, now: MarketMoment): PriceBar[] {
  const bars: PriceBar[] = [];
  const first = Math.max(source.firstDay, dayOnOrAfter(from));
  const last = Math.min(source.lastDay, now.day);
  for (let day = first; day <= last; day++) {
    const date = dateOfDay(day);
    // In an evening the running trading day is already the next one.
    if (date > startOfDay(to) && day !== now.day) break;
    const { minutes } = sessionsOf(source.sessions, day);
    const isRunning = day === now.day && (now.isOpen || now.minute < minutes - 1);
    const bar = isRunning
      ? mergeMinutes(source.dayOf(day), 0, now.minute + 1, source.progressAt(now))
      : source.totalOf(day);
    if (bar) bars.push(toPriceBar(source, day, date, bar, bar.volume));
  }
  return bars;
}

function toPriceBar(
  source: PriceSource,
  day: DayNumber,
  time: number,
  bar: TickBar,
  lotsOfDay: number,
): PriceBar {
  const { toPrice } = source;
  return {
    time,
    tradingDay: codeOfDay(day),
    open: toPrice(bar.open),
    high: toPrice(bar.high),
    low: toPrice(bar.low),
    close: toPrice(bar.close),
    previousClose: source.previousCloseOf(day),
    volume: bar.volume,
    openInterest: source.interestAfter(day, lotsOfDay),
  };
}
