import {
  addDays,
  DAY_MS,
  dayCode,
  HOUR_MS,
  MINUTE_MS,
  type Moment,
  parseDay,
  SECOND_MS,
  startOfDay,
  weekdayOf,
} from '../clock';
import { NIGHT_SESSION_HOURS } from './session-time';

/** The clock fields of a CTP market tick. */
export interface ExchangeTick {
  updateTime?: string | null;
  updateMillisec?: number | null;
  tradingDay?: string | null;
}

const CLOCK_TEXT = /^\s*(\d{1,2}):(\d{1,2}):(\d{1,2})\s*$/;

/** A tick can't come from the future; clocks may differ by this much at the very most. */
const LARGEST_LEAD_MS = 2 * HOUR_MS;

/** How far this machine's clock may lag behind the exchange's. */
export const LARGEST_LAG_MS = 5 * MINUTE_MS;

/** Milliseconds since midnight. */
function readClock({ updateTime, updateMillisec }: ExchangeTick): number | null {
  const clock = CLOCK_TEXT.exec(updateTime ?? '');
  if (!clock) return null;
  const [hour, minute, second] = [Number(clock[1]), Number(clock[2]), Number(clock[3])];
  if (hour > 23 || minute > 59 || second > 59) return null;
  const millisec = updateMillisec ?? 0;
  const isMillisec = Number.isInteger(millisec) && millisec >= 0 && millisec <= 999;
  return (hour * 3600 + minute * 60 + second) * SECOND_MS + (isMillisec ? millisec : 0);
}

/**
 * The instant of a tick. Exchanges send a clock time and the trading day, which for a night session is the
 * next one: then the date is today's. The first snapshot of a morning still carries the clock of last night.
 */
export function exchangeTickTime(tick: ExchangeTick, now: Moment = Date.now()): number | null {
  const clock = readClock(tick);
  const tradingDay = tick.tradingDay ?? '';
  const isDated = /^\d{8}$/.test(tradingDay) && tradingDay !== '00000000' && tradingDay <= dayCode(now);
  const date = isDated ? parseDay(tradingDay) : startOfDay(now);
  if (clock === null || date === null) return null;
  const time = date + clock;
  const lead = time - now.valueOf();
  if (lead > LARGEST_LEAD_MS) return addDays(time, -1);
  // At midnight the exchange is on the new date while a late clock is still on the old one.
  if (!isDated && lead < LARGEST_LAG_MS - DAY_MS) return addDays(time, 1);
  // No session runs into a Monday: this is the clock at which Friday's night closed.
  if (weekdayOf(time) === 1 && clock <= NIGHT_SESSION_HOURS.END * HOUR_MS) return addDays(time, -2);
  return time;
}
