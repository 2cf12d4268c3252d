import { YUAN } from './currency';

export function isFiniteNumber(value: unknown): value is number {
  return typeof value === 'number' && Number.isFinite(value);
}

export function toFiniteNumberOrNull(value: unknown): number | null {
  if (value === null || value === undefined) return null;
  const number = Number(value);
  return Number.isFinite(number) ? number : null;
}

export function toFiniteNumber(value: unknown, fallback = 0): number {
  return toFiniteNumberOrNull(value) ?? fallback;
}

/** With Chinese punctuation on, the decimal key types a full stop: left as it is, 58。5 would read 58 or 585. */
export function withDecimalPoint(typed: string): string {
  return typed.replace(/[。．]/g, '.');
}

/** The lower bound holds when the two cross. */
export function clamp(value: number, min: number, max: number): number {
  return Math.max(min, Math.min(max, value));
}

export function toOverlayPercent(value: number, total: number, fallback: number): number {
  return clamp(toFiniteNumber((value / total) * 100, fallback), 0, 100);
}

/** Beyond these a number is a "no value" mark or noise, and reads as 0. */
const LARGEST_SHOWN = 1e10;
const SMALLEST_SHOWN = 1e-10;

export function roundNumber(value: unknown, precision = 4): number {
  const number = toFiniteNumber(value);
  const size = Math.abs(number);
  if (size > LARGEST_SHOWN || size < SMALLEST_SHOWN) return 0;
  const scale = 10 ** precision;
  return Math.round(number * scale) / scale;
}

export function formatNumber(value: unknown, precision = 4, fixedDecimals?: number): string {
  const rounded = roundNumber(value, precision);
  return fixedDecimals !== undefined && fixedDecimals >= 0 ? rounded.toFixed(fixedDecimals) : String(rounded);
}

export function formatNumberWithSign(value: number | string, prefix = ''): string {
  const text = typeof value === 'number' ? formatNumber(value) : String(value).replace('%', '');
  return prefix + (Number(text) > 0 ? '+' : '') + text;
}

/** 0.0123 → "+1.23%" */
export function formatPercentageValue(fraction: number): string {
  return `${formatNumberWithSign(formatNumber(fraction * 100, 2))}%`;
}

export function formatCurrencyAmount(value: unknown, precision = 0, { sign } = YUAN): string {
  return `${sign}${formatNumber(value, precision)}`;
}

export function formatNumberWithChineseUnit(value: unknown, precision = 2): string {
  const number = Number(value);
  if (Number.isNaN(number)) return '';
  if (number === Number.POSITIVE_INFINITY) return '∞';
  const size = Math.abs(number);
  if (size >= 1e8) return `${formatNumber(number / 1e8, precision)}亿`;
  if (size >= 1e4) return `${formatNumber(number / 1e4, precision)}万`;
  return formatNumber(number, precision);
}

/** The change from the previous close in percent, to two decimals; none while either is missing. */
export function calculateChangePercentage(previousClose: unknown, close: unknown): number {
  const previous = toFiniteNumber(previousClose);
  const current = toFiniteNumberOrNull(close);
  if (previous === 0 || current === null) return 0;
  return roundNumber(((current - previous) / previous) * 100, 2);
}

export function calculateChangePercentageWithPercent(previousClose: unknown, close: unknown): string {
  return `${calculateChangePercentage(previousClose, close)}%`;
}
