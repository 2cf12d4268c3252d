import { formatYYYYMM, toChartYYMM } from './expiry';
import type { OptionRight } from './instrument-id';
import { parseOptionInfo } from './option-contract';

export interface CompositeCode {
  productCode?: string;
  expiration?: string;
  right?: OptionRight;
  strike?: number;
}

/** Trailing months, the longest first: YYYYMM, YYMM, YMM. */
const TRAILING_EXPIRY = [
  /^(.*)(20\d\d(?:0[1-9]|1[0-2]))$/s,
  /^(.*)(\d\d(?:0[1-9]|1[0-2]))$/s,
  /^(.*)(\d(?:0[1-9]|1[0-2]))$/s,
];

/** Reads chart codes and option symbols: M2509, IF202506, SR509, M2509C3000. */
export function parseCompositeCode(code: string | null | undefined): CompositeCode {
  if (!code) return {};
  const option = parseOptionInfo(code);
  if (option) {
    return {
      productCode: option.productCode,
      expiration: option.expiration,
      right: option.optionType,
      strike: Number(option.strikePrice),
    };
  }
  // A bare fund code (159901) would otherwise read as a product with a month.
  const isFundCode = /^\d{6}$/.test(code) && !TRAILING_EXPIRY[0]?.test(code);
  for (const pattern of isFundCode ? [] : TRAILING_EXPIRY) {
    const match = pattern.exec(code);
    if (!match) continue;
    const [, product = '', digits = ''] = match;
    return { productCode: product.toUpperCase(), expiration: digits.length === 4 ? `20${digits}` : digits };
  }
  return { productCode: code.toUpperCase() };
}

/** The month as the exchange writes it in its contract codes: 509 at CZCE, 2509 elsewhere. */
export function toNativeExpiryCode(expiry: string | null | undefined, exchange?: string | null): string {
  const text = expiry?.trim() ?? '';
  if (text === '' || text.toUpperCase() === 'ALL') return text;
  const month = toChartYYMM(text);
  if (month === '') return text;
  return exchange?.trim().toUpperCase() === 'CZCE' && month.length === 4 ? month.slice(1) : month;
}

/** The compact symbol (M2509C3000) that `parseCompositeCode` reads back. */
export function generateOptionSymbol(
  productCode: string,
  expiry: string,
  right: string,
  strike: number | string,
): string {
  return `${productCode.toUpperCase()}${formatYYYYMM(expiry).slice(2)}${right}${String(strike)}`;
}
