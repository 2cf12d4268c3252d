import { wallClock } from '../clock';

/**
 * Expiry months and dates come as YYYYMM, YYMM, YMM (CZCE), YYYYMMDD and YYMMDD. Six digits mean YYYYMM
 * everywhere but in `formatMMDD`.
 */

const digitsOf = (value: unknown) => String(value ?? '').replace(/\D/g, '');

export function normalizeExpirationString(value: unknown): string | null {
  const digits = digitsOf(value);
  if (digits === '') return null;
  if (digits.length >= 8) return digits.slice(-8);
  return digits.length >= 6 ? digits.slice(-6) : digits;
}

/** The year that a single digit stands for: from two years ago to eight years ahead. */
function yearOfDigit(digit: number): number {
  const current = wallClock(Date.now()).year;
  let year = current - (current % 10) + digit;
  if (year < current - 2) year += 10;
  if (year > current + 8) year -= 10;
  return year;
}

/** The month as YYMM; digits that are no month code come back as they are. */
export function toChartYYMM(value: unknown): string {
  const digits = digitsOf(value);
  if (digits.length >= 6) return digits.slice(-4);
  if (digits.length !== 3) return digits;
  return String(yearOfDigit(Number(digits[0]))).slice(-2) + digits.slice(1);
}

/** The month as YYYYMM. */
export function formatYYYYMM(value: unknown): string {
  const month = toChartYYMM(value);
  return month.length === 4 ? `20${month}` : month;
}

/** YYYYMM → YYMM; any other text comes back unchanged. */
export function formatYYMM<T extends string | number | null | undefined>(expiry: T): T | string {
  if (!expiry) return expiry;
  const text = String(expiry);
  return text.length === 6 ? text.slice(2) : text;
}

/** 豆粕2605, but 沪深300 2605: a name that ends in a digit stands apart from its month. */
export const nameWithMonth = (name: string, expiry: string | null | undefined): string =>
  name + (/\d$/.test(name) ? ' ' : '') + (formatYYMM(expiry) ?? '');

/** Month and day of a YYMMDD or YYYYMMDD date. */
export function formatMMDD(date: string | number | null | undefined): string {
  const text = date ? String(date) : '';
  if (text.length !== 6 && text.length !== 8) return '-';
  return `${text.slice(-4, -2)}-${text.slice(-2)}`;
}

export function isSameExpiryMonth(left: unknown, right: unknown): boolean {
  const [a, b] = [digitsOf(left), digitsOf(right)];
  if (a === '' || b === '') return false;
  const month = (digits: string) => (digits.length >= 6 ? digits.slice(-4) : digits);
  const [x, y] = [month(a), month(b)];
  if (a === b || x === y) return true;
  const [long, short] = x.length > y.length ? [x, y] : [y, x];
  return long.length === 4 && short.length === 3 && long.slice(1) === short;
}

/** The forms in which a contract code may carry a month: YYMM, and YMM as CZCE writes it. None for what is no month. */
export function expiryMonthCodeCandidates(expiry: unknown): string[] {
  const month = toChartYYMM(expiry);
  return /^\d\d(?:0[1-9]|1[0-2])$/.test(month) ? [month, month.slice(1)] : [];
}

export interface CatalogueExpiry {
  exp: string;
  expDate: string;
}

export interface ExpirationOption {
  value: string;
  label: string;
  isActive: boolean;
  expDate: string;
}

export function buildExpirationOptions(
  expiries: readonly CatalogueExpiry[] | null | undefined,
  activeExpiry: unknown,
): ExpirationOption[] {
  const active = normalizeExpirationString(activeExpiry);
  return (expiries ?? []).map(({ exp, expDate }) => {
    const value = String(exp);
    const isActive = active !== null && normalizeExpirationString(value) === active;
    return { value, label: value.slice(2), isActive, expDate };
  });
}
