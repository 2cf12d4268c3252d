import { type Moment, minuteOfDay, weekdayOf } from '../clock';

export type TradeMarket = 'equity' | 'cffex' | 'commodity' | 'union';

/** Minutes of the day, both ends included. */
interface MinuteRange {
  start: number;
  end: number;
}

export type Schedule = readonly MinuteRange[];

const at = (hour: number, minute = 0) => hour * 60 + minute;

export const EQUITY_EXCHANGES: ReadonlySet<string> = new Set(['SHSE', 'SZSE']);
export const COMMODITY_EXCHANGES: ReadonlySet<string> = new Set(['SHFE', 'DCE', 'CZCE', 'INE', 'GFEX']);

export const EQUITY_SCHEDULE: Schedule = [
  { start: at(9, 30), end: at(11, 30) },
  { start: at(13), end: at(15) },
];
/** Treasury futures close at 15:15. */
export const CFFEX_SCHEDULE: Schedule = [
  { start: at(9, 30), end: at(11, 30) },
  { start: at(13), end: at(15, 15) },
];
export const COMMODITY_SCHEDULE: Schedule = [
  { start: at(9), end: at(10, 15) },
  { start: at(10, 30), end: at(11, 30) },
  { start: at(13, 30), end: at(15) },
];
/** The day hours of all markets together. */
export const UNION_SCHEDULE: Schedule = [
  { start: at(9), end: at(11, 30) },
  { start: at(13), end: at(15, 15) },
];
export const NIGHT_AFTER_MIDNIGHT: MinuteRange = { start: at(0), end: at(2, 30) };
export const NIGHT_SCHEDULE: Schedule = [{ start: at(21), end: at(23, 59) }, NIGHT_AFTER_MIDNIGHT];

const SCHEDULES: Readonly<Record<TradeMarket, Schedule>> = {
  equity: EQUITY_SCHEDULE,
  cffex: CFFEX_SCHEDULE,
  commodity: COMMODITY_SCHEDULE,
  union: UNION_SCHEDULE,
};

export interface TradeTimeOptions {
  now?: Moment;
  market?: TradeMarket;
  exchange?: string | null;
  hasNightTrading?: boolean;
}

export function resolveTradeMarket(exchange?: string | null): TradeMarket {
  const code = exchange?.trim().toUpperCase() ?? '';
  if (code === 'CFFEX') return 'cffex';
  if (EQUITY_EXCHANGES.has(code)) return 'equity';
  return COMMODITY_EXCHANGES.has(code) ? 'commodity' : 'union';
}

/** COMEX or CBOT. What names no exchange is at home. */
export function isForeignExchange(exchange: string | null | undefined): boolean {
  return /^[A-Z]+$/i.test(exchange?.trim() ?? '') && resolveTradeMarket(exchange) === 'union';
}

export function scheduleFor(market: TradeMarket): Schedule {
  return SCHEDULES[market];
}

export function allowsNightSession(market: TradeMarket, hasNightTrading?: boolean): boolean {
  return market !== 'equity' && market !== 'cffex' && (hasNightTrading ?? true);
}

export function isInSchedule(minute: number, schedule: Schedule): boolean {
  return schedule.some((range) => range.start <= minute && minute <= range.end);
}

function isMoment(value: TradeTimeOptions | Moment): value is Moment {
  return typeof value.valueOf() === 'number';
}

/** Whether a market trades at this minute of an ordinary week. Holidays are not known here. */
export function isTradeTime(options: TradeTimeOptions | Moment = {}): boolean {
  const given = isMoment(options) ? { now: options } : options;
  const { now = Date.now(), exchange, hasNightTrading, market = resolveTradeMarket(exchange) } = given;
  const weekday = weekdayOf(now);
  if (weekday === 0) return false;
  const minute = minuteOfDay(now);
  const isNightAllowed = allowsNightSession(market, hasNightTrading);
  if (weekday === 6) return isNightAllowed && isInSchedule(minute, [NIGHT_AFTER_MIDNIGHT]);
  return (
    isInSchedule(minute, scheduleFor(market)) || (isNightAllowed && isInSchedule(minute, NIGHT_SCHEDULE))
  );
}
