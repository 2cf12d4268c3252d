import { getProductFromInstrument } from './instrument-id';

/** The options on stock index futures trade under product codes of their own. */
const INDEX_OPTION_PRODUCTS: readonly (readonly [underlying: string, option: string])[] = [
  ['IF', 'IO'],
  ['IH', 'HO'],
  ['IM', 'MO'],
];

export function toOptionProductCode(productUnd: string): string {
  const code = productUnd.toUpperCase();
  return INDEX_OPTION_PRODUCTS.find(([underlying]) => underlying === code)?.[1] ?? productUnd;
}

export function toUnderlyingProductCode(productOpt: string): string {
  const code = productOpt.toUpperCase();
  return INDEX_OPTION_PRODUCTS.find(([, option]) => option === code)?.[0] ?? productOpt;
}

export function normalizeOptionProductCode(
  productOpt: string | null | undefined,
  productUnd?: string | null,
): string {
  return toOptionProductCode((productOpt?.trim() || productUnd?.trim() || '').toUpperCase());
}

/** The product id that a contract code or a symbol id (FUT_DCE_M) names. */
export function getCtpProductId(code: string | null | undefined): string {
  return getProductFromInstrument(code?.trim().split('_').at(-1) ?? '');
}

/** The underlying product that a symbol names, whichever of the code forms it has. */
export function extractProductUndFromSymbol(symbol: string | null | undefined): string {
  const text = symbol?.trim() ?? '';
  if (text.includes(':')) return text.split(':', 1)[0] ?? '';
  const code = /^(?:[A-Za-z]+|\d{6})/.exec(text)?.[0] ?? '';
  return code === text ? text : toUnderlyingProductCode(code.toUpperCase());
}
