import { MINUTE_MS } from '@/shared-core/clock';
import { type MarketMoment, type SessionTable, sessionsOf } from '../calendar/sessions';
import { DAY_COUNT, type DayNumber, dayOnOrAfter } from '../calendar/trading-days';

/** A bar's place in a trading day: whole minutes, counted from the start of a session and never over its end. */
export interface Period {
  day: DayNumber;
  firstMinute: number;
  endMinute: number;
  /** The instant at which the period ends. */
  end: number;
  /** Whether the market is still in it. */
  isRunning: boolean;
}

/** Periods that share time with the given span, up to the one in which the market stands. */
export function periodsBetween(
  table: SessionTable,
  minutes: number,
  from: number,
  to: number,
  now: MarketMoment,
): Period[] {
  const periods: Period[] = [];
  // An evening belongs to the next trading day.
  const lastDay = Math.min(now.day, dayOnOrAfter(to) + 1, DAY_COUNT - 1);
  for (let day = Math.max(0, dayOnOrAfter(from) - 1); day <= lastDay; day++) {
    for (const segment of sessionsOf(table, day).segments) {
      const length = (segment.end - segment.start) / MINUTE_MS;
      for (let offset = 0; offset < length; offset += minutes) {
        const start = segment.start + offset * MINUTE_MS;
        const firstMinute = segment.firstMinute + offset;
        const endMinute = segment.firstMinute + Math.min(offset + minutes, length);
        const end = segment.start + (endMinute - segment.firstMinute) * MINUTE_MS;
        if (end <= from || start > to || (day === now.day && firstMinute > now.minute)) continue;
        const isRunning = now.isOpen && day === now.day && now.minute < endMinute;
        periods.push({ day, firstMinute, endMinute: isRunning ? now.minute + 1 : endMinute, end, isRunning });
      }
    }
  }
  return periods;
}
