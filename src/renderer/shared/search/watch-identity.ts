import { formatYYMM } from '@/shared-core/instruments/expiry';
import { getSymbolId } from '@/shared-core/instruments/product-month';
import { getExchangeCode, type ProductProfile } from '@/shared-core/products/product-profile';

/** "front" follows the front month of a product, "fixed" stays with one month. */
export type WatchMode = 'front' | 'fixed';

export function isFrontExp(exp: string, frontExp: string | null | undefined): boolean {
  return !!frontExp && exp === frontExp;
}

export function resolveWatchSymbolId(productUnd: string, expiration: string, mode: WatchMode): string {
  return mode === 'front' ? productUnd : getSymbolId(productUnd, expiration);
}

export function buildWatchLabel(productAlias: string, expiration: string, mode: WatchMode): string {
  return `${productAlias}:${mode === 'front' ? '主力' : formatYYMM(expiration)}`;
}

/** The front month as the catalogue names it, listed or not; for pages that need a listed one see the option chain. */
export function getDefaultExpiration({
  frontMonthExp,
  availableExpirations,
}: Pick<ProductProfile, 'frontMonthExp' | 'availableExpirations'>): string {
  return frontMonthExp || availableExpirations[0]?.exp || '';
}

export type WatchlistTarget = Pick<ProductProfile, 'productUnd' | 'productAlias' | 'sector' | 'exchange'>;

export function toWatchlistTarget(profile: ProductProfile): WatchlistTarget {
  const { productUnd, productAlias, sector } = profile;
  return { productUnd, productAlias, sector, exchange: getExchangeCode(profile) };
}
