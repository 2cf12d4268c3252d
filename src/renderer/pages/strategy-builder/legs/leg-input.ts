import { isFiniteNumber } from '@/shared-core/format/numbers';
import { formatTickPrice } from '@/shared-core/format/prices';
import { PriceFormat } from '@/strategy-core/format/price-format';

/** Lots of one leg, bought or sold. */
export const MAX_QUANTITY = 999;

/** Whole lots, negative for sold ones; none for what is no quantity or one that is too large. */
export function parseQuantityInput(text: string, bound: number): number | undefined {
  if (!/^\s*[+-]?\d+\s*$/.test(text)) return undefined;
  const quantity = Number(text) || 0;
  return Math.abs(quantity) <= bound ? quantity : undefined;
}

export function parseNonNegativePriceInput(text: string): number | undefined {
  const price = /\p{Nd}/u.test(text) ? PriceFormat.parseFloat(text) : Number.NaN;
  return price >= 0 ? price : undefined;
}

/** The price as a field shows it; empty when there is none. */
export const formatPositionPriceInputValue = (price: number, format: PriceFormat): string =>
  isFiniteNumber(price) ? formatTickPrice(price, format.decimals) : '';

export const formatPositionPriceValue = (price: number | undefined, format: PriceFormat): string =>
  isFiniteNumber(price) ? formatTickPrice(price, format.decimals) : '--';
