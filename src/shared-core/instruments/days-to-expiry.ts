import { DAY_MS, HOUR_MS, parseDateTime, parseDay } from '../clock';
import { formatNumber } from '../format/numbers';

/** An expiry date without a time ends with the afternoon session. */
export const DEFAULT_EXPIRATION_HOUR = 15;

/** The instant at which an expiry text ends; not a number when it can't be read. */
export function expiryInstant(expiry: string): number {
  if (/[:T]/.test(expiry)) return parseDateTime(expiry);
  const day = parseDay(expiry.trim());
  return day === null ? Number.NaN : day + DEFAULT_EXPIRATION_HOUR * HOUR_MS;
}

/** Days left as a fraction; negative for a past expiry unless clamped. */
export function calculateDTE(expiry: string, clamp = true): number {
  const days = (expiryInstant(expiry) - Date.now()) / DAY_MS;
  return clamp ? Math.max(0, days) : days;
}

/**
 * Days left to an expiry date, to the nearest whole one; the last one counts to its end. All screens and the service
 * count them this way.
 */
export function calculateRemainingDays(expiry: string): number {
  const days = calculateDTE(expiry);
  return days > 0 ? Math.max(1, Math.round(days)) : 0;
}

export function calculateTimeRemaining(expiry: string): string {
  const days = calculateDTE(expiry, false);
  if (!(days > 0)) return '已过期';
  const wholeDays = Math.round(days);
  if (wholeDays >= 1) return `${wholeDays}天`;
  const hours = Math.floor(days * 24);
  return hours >= 1 ? `${hours}小时` : `${Math.ceil(days * 1440)}分钟`;
}

export function formatRankingDTE(days: number | null | undefined): string {
  if (days === null || days === undefined) return '-';
  if (days === 0) return '已过期';
  if (days >= 1) return `${formatNumber(days, 0)}天`;
  const hours = Math.floor(days * 24);
  const minutes = Math.floor((days * 24 - hours) * 60);
  if (hours <= 0) return `${minutes}分钟`;
  return minutes > 0 ? `${hours}小时${minutes}分` : `${hours}小时`;
}
