import type { CatalogueExpiry } from '@/shared-core/instruments/expiry';

const distinct = <T>(values: readonly T[]) => [...new Set(values)].filter((value) => String(value) !== '');

/** 沪铜:240626 看涨牛市价差 75000/76000 */
export function formatStrategyDisplayName(
  productAlias: string,
  expirationLabels: readonly string[],
  strategyLabel: string,
  strikes: readonly (number | string)[] = [],
): string {
  const base = [productAlias, distinct(expirationLabels).join('/')].filter(Boolean).join(':');
  const strategy = [strategyLabel, distinct(strikes).join('/')].filter(Boolean).join(' ');
  return [base, strategy].filter(Boolean).join(' ');
}

/** The expiry date as YYMMDD where the month is listed, else the digits of what was given. */
export function resolveExpirationLabel(
  expiration: string | number | null | undefined,
  expirations?: readonly CatalogueExpiry[] | null,
): string {
  const value = String(expiration ?? '').trim();
  if (value === '') return '';
  const listed = expirations?.find(({ exp }) => String(exp) === value);
  const date = toDigits(listed?.expDate);
  return date.length === 6 ? date : toDigits(value);
}

/** The last six of eight or more. */
function toDigits(text: unknown): string {
  const digits = String(text ?? '').replace(/\D/g, '');
  return digits.length >= 8 ? digits.slice(-6) : digits;
}
