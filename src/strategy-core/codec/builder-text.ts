/*
 * Converts between strategy legs and the comma-separated text of builder addresses. Reading tries
 * each part as an option first and as an underlying second, and a single unreadable part voids the
 * whole strategy. Writing is more lenient and skips legs that have no valid form. Both directions
 * share the test for underlying symbols, so a written underlying leg passes the same check when it
 * is read.
 */
import { parseCompositeCode } from '@/shared-core/instruments/composite-code';
import { formatYYYYMM } from '@/shared-core/instruments/expiry';
import type { OptionItem } from '../strategy/option-item';
import type { StrategyItem } from '../strategy/strategy-item';

/** The strategy text of builder links: -CU:250625:C:82000x2,CU2506 */

type OptionLetter = 'C' | 'P';

export interface ParsedOptionSymbol {
  productCode: string;
  /** YYMMDD */
  expiryDate: string;
  optionType: OptionLetter;
  strike: string;
  quantity: number;
}

interface BuilderUnderlyingLeg {
  productCode: string;
  /** YYYYMM */
  expiration?: string;
  quantity: number;
}

type BuilderLeg = ParsedOptionSymbol | BuilderUnderlyingLeg;

export interface BuilderStrategy {
  productCode: string;
  /** Of the first option leg. */
  expiryDate?: string;
  /** Of the first leg on the underlying. */
  expiration?: string;
  legs: BuilderLeg[];
}

/**
 * parseOption takes the groups by position, so this pattern and OPTION_SYMBOL must keep them in
 * the same order. The product may mix letters and digits here because the colons mark where it
 * ends.
 */
const BUILDER_COLON_LEG = /^(-?)([A-Z\d]+):(\d{6}):([CP]):(\d+(?:\.\d+)?)(?:x(-?\d+))?$/i;
/** The same fields with or without colons. */
const OPTION_SYMBOL = /^(-?)([A-Z]+|\d{6}):?(\d{6}):?([CP]):?(\d+(?:\.\d+)?)(?:x(-?\d+))?$/i;

/** Zero is no leg, and a second sign leaves the side open. */
function signedQuantity(sign: string, text: string | undefined): number | undefined {
  const size = text === undefined ? 1 : Number(text);
  // The size of an underlying leg can be any text; "two" becomes NaN and fails the integer test.
  // "x-2" gives -2, "-" with "x2" gives -2 as well, and "-" with "x-2" is refused.
  if (!Number.isInteger(size) || size === 0 || (sign && size < 0)) return undefined;
  return sign ? -size : size;
}

function parseOption(pattern: RegExp, text: string): ParsedOptionSymbol | undefined {
  const [, sign = '', product = '', expiryDate = '', type = '', strike = '', size] = pattern.exec(text) ?? [];
  const quantity = signedQuantity(sign, size);
  // Without a match the quantity still defaults to 1, so it is the missing product that reveals
  // the failure.
  if (!product || quantity === undefined) return undefined;
  const optionType = type.toUpperCase() === 'C' ? 'C' : 'P';
  return { productCode: product.toUpperCase(), expiryDate, optionType, strike, quantity };
}

/** An option symbol's parts, or the product alone of any other symbol. */
export function parseOptionSymbol(
  text: string | null | undefined,
): ParsedOptionSymbol | { productCode: string } | undefined {
  const symbol = text?.trim() ?? '';
  // A text shaped like an option but with a bad quantity ends here as undefined and does not fall
  // through to the product alone. The pattern has no g flag, so testing it first leaves no
  // position behind for exec.
  if (OPTION_SYMBOL.test(symbol)) return parseOption(OPTION_SYMBOL, symbol);
  const [, product] = /^-?([A-Z][A-Z\d]*)/i.exec(symbol) ?? [];
  return product ? { productCode: product.toUpperCase() } : undefined;
}

/** A product with its month, or a fund. */
function isBuilderUnderlyingSymbol(symbol: string): boolean {
  if (!/^[A-Z\d]+$/i.test(symbol)) return false;
  const { productCode, expiration, right } = parseCompositeCode(symbol);
  // Six digits pass without a month; other products need one, and an option symbol is turned down
  // by its right.
  return !right && Boolean(productCode) && (Boolean(expiration) || /^\d{6}$/.test(symbol));
}

function parseUnderlyingLeg(text: string): BuilderUnderlyingLeg | undefined {
  // A price after @ is matched and dropped: "CU2506@75000" is one CU2506. A small x ends the
  // symbol, so "510050x10000" is 10000 of 510050.
  const [, sign = '', symbol = '', size] = /^(-?)([^x@]+)(?:x([^@]*))?(?:@.*)?$/.exec(text) ?? [];
  const quantity = signedQuantity(sign, size);
  if (quantity === undefined || !isBuilderUnderlyingSymbol(symbol)) return undefined;
  const { productCode = '', expiration } = parseCompositeCode(symbol);
  return { productCode, expiration: expiration && formatYYYYMM(expiration), quantity };
}

/** None when any of its parts is no leg. */
export function parseBuilderColonStrategy(text: string | null | undefined): BuilderStrategy | undefined {
  const parts = (text ?? '')
    .split(',')
    .map((part) => part.trim())
    .filter(Boolean);
  const legs = parts.map((part) => parseOption(BUILDER_COLON_LEG, part) ?? parseUnderlyingLeg(part));
  const [first] = legs;
  // No parts at all leave `first` undefined, so an empty text ends here too.
  if (!first || !legs.every((leg) => leg !== undefined)) return undefined;
  // Only option legs have a strike, and that field is what tells the two kinds of leg apart.
  const option = legs.find((leg) => 'strike' in leg);
  const underlying = legs.find((leg): leg is BuilderUnderlyingLeg => !('strike' in leg));
  return {
    productCode: first.productCode,
    expiryDate: option?.expiryDate,
    expiration: underlying?.expiration,
    legs,
  };
}

/** Legs that cannot be written are left out; none when that leaves nothing. */
export function encodeBuilderRouteStrategy(
  items: readonly StrategyItem[],
  isOptionItem: (item: StrategyItem) => item is OptionItem,
): string | undefined {
  const legs = items
    .filter((item) => item.enabled && item.symbol && Number.isInteger(item.quantity) && item.quantity !== 0)
    .map((item) => {
      const symbol = isOptionItem(item) ? getOptionText(item) : item.symbol;
      if (!symbol || (!isOptionItem(item) && !isBuilderUnderlyingSymbol(symbol))) return undefined;
      // The side goes into the leading sign and the size after the x, since signedQuantity refuses
      // a sign in both places. Two short calls become "-CU:250625:C:82000x2", and a size of 1 is
      // left out.
      return `${item.isShort ? '-' : ''}${symbol}${item.size === 1 ? '' : `x${item.size}`}`;
    })
    .filter((leg) => leg !== undefined);
  return legs.join(',') || undefined;
}

/**
 * Only the product comes from the item's symbol; date, side and strike are taken from the
 * instrument and put in the colon form that BUILDER_COLON_LEG reads. That pattern wants six digits
 * for the date.
 */
function getOptionText(item: OptionItem): string | undefined {
  const product = parseOptionSymbol(item.symbol)?.productCode;
  const { string: expiryDate } = item.instrument.series.expiration;
  return product && [product, expiryDate, item.isCall ? 'C' : 'P', item.strike].join(':');
}
