import { formatNumber, isFiniteNumber } from './numbers';

export interface PriceFormatLike {
  format?: (value: number) => string;
  prefix?: string;
  decimals?: number;
}

export function formatPriceWithFallback(format: PriceFormatLike, value: number): string {
  if (format.format) return format.format(value);
  return (format.prefix ?? '') + value.toFixed(Math.max(0, format.decimals ?? 2));
}

/** How many decimals a minimum price move needs: 0.05 → 2. */
export function getTickPrecision(minimumMove: number | null | undefined): number | undefined {
  if (!minimumMove || !Number.isFinite(minimumMove)) return undefined;
  const [coefficient = '', exponent = '0'] = String(minimumMove).toLowerCase().split('e');
  const decimals = coefficient.split('.')[1]?.length ?? 0;
  return Math.max(0, decimals - Number(exponent));
}

/** With the decimals of its tick; while that is not known, with four at most. */
export const formatTickPrice = (price: number | string, decimals: number | undefined): string =>
  formatNumber(price, decimals ?? 4, decimals);

/** With two decimals, and more where the price or its tick, if known, has them. 108.105 must not read 108.11. */
export function formatExactPrice(price: number, tick?: number): string {
  const own = formatNumber(price, 4).split('.')[1]?.length ?? 0;
  return formatNumber(price, 4, Math.max(2, own, getTickPrecision(tick) ?? 0));
}

/** The nearest price on the tick grid; a price that is on it comes back as it is. */
export function roundPriceToTick(price: number, tick: number | null | undefined): number {
  const precision = getTickPrecision(tick);
  if (precision === undefined || !tick || tick < 0 || !Number.isFinite(price)) return price;
  return Number((Math.round(price / tick) * tick).toFixed(precision));
}

/** Fronts write "no price" as 0 or as the largest number there is. */
const NO_PRICE = 1e20;

/** A price that can be shown, marked and traded at. */
export function isDisplayablePrice(value: unknown): value is number {
  return isTradableSpreadQuotePrice(value) && value > 0;
}

/** The same of a combination: as a difference of prices it may stand at 0 or below. */
export function isTradableSpreadQuotePrice(value: unknown): value is number {
  return isFiniteNumber(value) && Math.abs(value) < NO_PRICE;
}
