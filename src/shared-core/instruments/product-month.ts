import { formatYYYYMM } from './expiry';

/** Product and month joined by ":" as watchlists and pages carry them: M:202509. */
export interface ProductMonth {
  productUnd: string;
  expiration: string;
}

export function parseProductExpirationSymbol(symbol: unknown): ProductMonth {
  const [productUnd = '', expiration = ''] = typeof symbol === 'string' ? symbol.split(':') : [];
  return { productUnd: productUnd.trim(), expiration: expiration.trim() };
}

export function parseHostProductKey(key: unknown): ProductMonth {
  return parseProductExpirationSymbol(key);
}

export function getSymbolId(productUnd: string, expiration: string): string {
  return `${productUnd}:${expiration}`;
}

/** The code under which live quotes of a month's underlying are published; funds have no month. */
export function buildDataviewUnderlyingSymbol(
  profile: { symbolUnd: string; isETF: boolean },
  expiration: string,
): string {
  return profile.isETF ? profile.symbolUnd : `${profile.symbolUnd}:${formatYYYYMM(expiration)}`;
}
