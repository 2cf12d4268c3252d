/*
 * Formats prices, numbers, times to expiry, expiry dates and strategy names. The strategy name
 * builds on the date range, which builds on the single date, so all of them leave out the year
 * when it is the engine clock's current one.
 */
import { YUAN } from '@/shared-core/format/currency';
import type { Expiration } from '../calendar/expiration';
import { PriceFormat } from '../format/price-format';
import type { Strategy } from '../strategy/strategy';
import { formatOrdinalDay, isCurrentYear, MONTHS } from './formatters';

/**
 * An undefined locale means the runtime's default, so the decimal separator can differ between
 * environments.
 */
const numberFormat = new Intl.NumberFormat(undefined, { maximumFractionDigits: 2, useGrouping: false });
const toTenths = (value: number) => Math.round(value * 10) / 10;

function price(value: number, flags?: number, currency = YUAN): string {
  return PriceFormat.Default.in(currency).format(value, flags);
}

function number(value: number): string {
  return numberFormat.format(value);
}

/** Days to expiry in the unit that suits them: 1.1y, 30d, 12h. */
function dte(days: number): string {
  // The order of the cases matters: more than a year comes first, then expired, which gives an
  // empty text. Below 1.1 days hours are shown, so 1.05 gives "25h".
  if (days > 365) return `${toTenths(days / 365)}y`;
  if (days <= 0) return '';
  if (days < 1.1) return `${Math.round(days * 24)}h`;
  return `${days < 2.9 ? toTenths(days) : Math.round(days)}d`;
}

/** Jun 20, in another year Jun 20 '27. */
function expiration({ year, month, day }: Expiration, ordinal = false): string {
  const date = `${MONTHS[month - 1]!.slice(0, 3)} ${ordinal ? formatOrdinalDay(day) : day}`;
  return isCurrentYear(year) ? date : `${date} '${year - 2000}`;
}

/** One date, or the first and the last. */
function expirations(list: readonly Expiration[], ordinal = false): string | undefined {
  // Keyed by value because separate objects for the same date would not count as duplicates in a
  // Set.
  const byValue = new Map(list.map((one) => [one.value, one]));
  const sorted = [...byValue.values()].sort((a, b) => a.value - b.value);
  const ends = sorted.length > 1 ? [sorted.at(0)!, sorted.at(-1)!] : sorted;
  return ends.length === 0 ? undefined : ends.map((one) => expiration(one, ordinal)).join(' - ');
}

function strategyName({ symbol, openOptions, series, definition }: Strategy): string {
  const parts = [symbol];
  // Without open options the name is just symbol and definition, with no dates or strikes.
  if (openOptions.length > 0) {
    const dates = series.map((one) => one.expiration);
    parts.push(expirations(dates, true), [...new Set(openOptions.map((item) => item.strike))].join('/'));
  }
  return [...parts, definition.name].filter(Boolean).join(' ');
}

export const StrategyValueFormat = {
  price,
  number,
  dte,
  expiration,
  expirations,
  strategyName,
} as const;
