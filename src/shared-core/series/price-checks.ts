import { toFiniteNumberOrNull } from '../format/numbers';

export interface PriceLimits {
  allowZero?: boolean;
  minPrice?: number;
  maxPrice?: number;
}

/** Prices beyond this are an exchange's "no value" marks; a chart scaled to one shows nothing else. */
export const RENDERABLE_OHLC_ABSOLUTE_LIMIT = 1e9;

export function isValidPrice(
  value: unknown,
  { allowZero = false, minPrice = 0, maxPrice = Number.POSITIVE_INFINITY }: PriceLimits = {},
): boolean {
  const price = toFiniteNumberOrNull(value);
  return price !== null && (allowZero || price > 0) && price >= minPrice && price <= maxPrice;
}

export function isValidOhlc(
  open: unknown,
  high: unknown,
  low: unknown,
  close: unknown,
  limits?: PriceLimits,
): boolean {
  if (![open, high, low, close].every((price) => isValidPrice(price, limits))) return false;
  const [top, bottom] = [Number(high), Number(low)];
  const isInside = (price: unknown) => bottom <= Number(price) && Number(price) <= top;
  return bottom <= top && isInside(open) && isInside(close);
}
