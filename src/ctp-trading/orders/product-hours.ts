import { getProductHours } from '@/shared-core/calendar/product-hours';
import { dayCode } from '@/shared-core/clock';
import { parseInstrumentId } from '@/shared-core/instruments/instrument-id';

/** For questions before an order gives way to a new one. */
export const MAY_BE_CLOSED = '当前可能不在交易时段，撤单后新委托可能被拒绝';

/** The close of a trading day (YYYYMMDD). */
export function closeOfDay(instrumentId: string, tradingDay: string): number {
  const id = parseInstrumentId(instrumentId);
  if (id.kind === 'combination') return closeOfDay(id.leg1, tradingDay);
  return getProductHours(id.product).sessionsOf(tradingDay).at(-1)?.end ?? Number.POSITIVE_INFINITY;
}

/**
 * By the clock and the counter's trading day (YYYYMMDD), which leaves holidays out; by the clock alone while that day
 * is not known.
 */
export function isProductTrading(instrumentId: string, tradingDay: string, now = Date.now()): boolean {
  const id = parseInstrumentId(instrumentId);
  if (id.kind === 'combination')
    return [id.leg1, id.leg2].every((leg) => isProductTrading(leg, tradingDay, now));
  const hours = getProductHours(id.product);
  const sessions = hours.sessionsOf(tradingDay || dayCode(hours.tradingDayOf(now)));
  return sessions.some(({ start, end }) => start <= now && now < end);
}

/** Whether it has traded between two moments, at the first of which the counter's trading day was this one. */
export function hasTradedBetween(
  instrumentId: string,
  tradingDay: string,
  from: number,
  to: number,
): boolean {
  const id = parseInstrumentId(instrumentId);
  if (id.kind === 'combination')
    return [id.leg1, id.leg2].every((leg) => hasTradedBetween(leg, tradingDay, from, to));
  const hours = getProductHours(id.product);
  const latestDay = hours.latestDayAt(to);
  // Another day has opened meanwhile.
  if (latestDay !== hours.latestDayAt(from)) return true;
  return hours.sessionsOf(tradingDay || latestDay).some(({ start, end }) => start < to && from < end);
}
