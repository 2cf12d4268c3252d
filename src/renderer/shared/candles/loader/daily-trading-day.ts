import { resolveTradeMarket } from '@/shared-core/calendar/trade-time';
import { addDays, dayCode, type Moment, minuteOfDay, weekdayOf } from '@/shared-core/clock';
import type { KlineSeries } from './kline-series';

/** YYYYMMDD */
export const compactTradeDay = (day: string): string => day.replaceAll('-', '');

export function daySessionOpenMinute(exchange: string): number {
  const market = resolveTradeMarket(exchange);
  return market === 'cffex' || market === 'equity' ? 9 * 60 + 30 : 9 * 60;
}

const isWeekend = (day: Moment) => weekdayOf(day) === 0 || weekdayOf(day) === 6;

export function previousWeekday(day: Moment): number {
  const before = addDays(day, -1);
  return isWeekend(before) ? previousWeekday(before) : before;
}

/** The day whose bar a product without a night session shows: a new one begins with the day session. */
export function noNightSessionDay(now: Moment, exchange: string): string {
  const hasOpened = !isWeekend(now) && minuteOfDay(now) >= daySessionOpenMinute(exchange);
  return dayCode(hasOpened ? now : previousWeekday(now));
}

/** The trading system speaks of the next trading day from the evening on. */
export function dailyBarTradingDay(
  { tradingDay, hasNightTrading, exchange }: Pick<KlineSeries, 'tradingDay' | 'hasNightTrading' | 'exchange'>,
  now: Moment,
): string {
  if (hasNightTrading) return tradingDay;
  const sessionDay = noNightSessionDay(now, exchange);
  return compactTradeDay(tradingDay) > sessionDay ? sessionDay : tradingDay;
}
