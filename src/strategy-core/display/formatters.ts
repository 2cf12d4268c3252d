/*
 * Turns numbers, dates and hex colours into short display texts. The functions keep no state, but
 * the long date depends on the engine clock: it names the year only when that differs from the
 * clock's. NaN becomes a dash in the number formatters.
 */
import type { DateTime } from 'luxon';
import { EngineClock } from '../calendar/clock-context';

export const MONTHS = [
  'January',
  'February',
  'March',
  'April',
  'May',
  'June',
  'July',
  'August',
  'September',
  'October',
  'November',
  'December',
] as const;
/**
 * Monday comes first because luxon numbers weekdays from 1 for Monday to 7 for Sunday.
 */
const WEEKDAYS = ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday', 'Sunday'] as const;

export const isCurrentYear = (year: number) => year === EngineClock.now.year;

/** 5.24 → 5.2%, 12.34 → 12% */
export function formatPercentValue(value: number, plus = false, threshold = 10): string {
  if (Number.isNaN(value)) return '—';
  const tenths = Math.round(value * 10) / 10;
  // The threshold looks at the raw value, the decimal at the rounded one: 9.96 rounds to 10, a
  // whole number, and gives "10%".
  const hasDecimal = Math.abs(value) < threshold && !Number.isInteger(tenths);
  const text = hasDecimal ? tenths.toFixed(1) : String(Math.round(value) || 0);
  return `${plus && value > 0 ? '+' : ''}${text}%`;
}

/** More decimals the smaller the value. */
export function formatMagnitude(value: number): string {
  if (Number.isNaN(value)) return '—';
  const size = Math.abs(value);
  // The index of the first limit exceeded is also the number of decimals: 25 passes 10 at index 1
  // and gives "25.0". At 0.1 or less none matches, which means four.
  const decimals = [100, 10, 1, 0.1].findIndex((limit) => size > limit);
  return value.toFixed(decimals < 0 ? 4 : decimals);
}

export function formatOrdinalDay(day: number): string {
  const isTeen = Math.floor((day % 100) / 10) === 1;
  const suffix = isTeen ? undefined : { 1: 'st', 2: 'nd', 3: 'rd' }[day % 10];
  return `${day}${suffix ?? 'th'}`;
}

/** Friday June 20th 2025 9:30am; the year only when it is not the current one. */
export function formatLongDate(date: DateTime, short = false, withTime = false): string {
  const cut = (name: string) => (short ? name.slice(0, 3) : name);
  const parts = [cut(WEEKDAYS[date.weekday - 1]!), cut(MONTHS[date.month - 1]!), formatOrdinalDay(date.day)];
  if (!isCurrentYear(date.year)) parts.push(String(date.year));
  if (withTime) parts.push(date.toFormat('h:mma', { locale: 'en' }).toLowerCase());
  return parts.join(' ');
}

/** #ff8000 → rgb(255, 128, 0) */
export function hexToRgbText(hex: string, alpha = 1, bare = false): string {
  // Expects "#" and six digits, two for each channel.
  const channels = [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16)).join(', ');
  if (bare) return channels;
  return alpha === 1 ? `rgb(${channels})` : `rgba(${channels}, ${alpha})`;
}
