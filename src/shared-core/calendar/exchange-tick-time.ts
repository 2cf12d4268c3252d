import { addDays, dayCode, HOUR_MS, type Moment, parseDay, SECOND_MS, startOfDay } from '../clock';

/** The clock fields of a CTP market tick. */
export interface ExchangeTick {
  updateTime?: string | null;
  updateMillisec?: number | null;
  tradingDay?: string | null;
}

const CLOCK_TEXT = /^\s*(\d{1,2}):(\d{1,2}):(\d{1,2})\s*$/;

/** A tick can't come from the future; clocks may differ by this much at the very most. */
const LARGEST_LEAD_MS = 2 * HOUR_MS;

/**
 * The instant of a tick. Exchanges send a clock time and the trading day, which for a night session is the
 * next one: then the date is today's. A clock time well ahead of now is last night's, as in the first
 * snapshot of a morning.
 */
export function exchangeTickTime(tick: ExchangeTick, now: Moment = Date.now()): number | null {
  const clock = CLOCK_TEXT.exec(tick.updateTime ?? '');
  if (!clock) return null;
  const [hour, minute, second] = [Number(clock[1]), Number(clock[2]), Number(clock[3])];
  if (hour > 23 || minute > 59 || second > 59) return null;
  const date = tickDate(tick.tradingDay, now);
  if (date === null) return null;
  const millisec = tick.updateMillisec ?? 0;
  const isMillisec = Number.isInteger(millisec) && millisec >= 0 && millisec <= 999;
  const seconds = hour * 3600 + minute * 60 + second;
  const time = date + seconds * SECOND_MS + (isMillisec ? millisec : 0);
  return time - now.valueOf() > LARGEST_LEAD_MS ? addDays(time, -1) : time;
}

function tickDate(tradingDay: unknown, now: Moment): number | null {
  const isGiven = typeof tradingDay === 'string' && /^\d{8}$/.test(tradingDay) && tradingDay !== '00000000';
  return isGiven && tradingDay <= dayCode(now) ? parseDay(tradingDay) : startOfDay(now);
}
