import { getExchangeCode, type ProductProfile } from '@/shared-core/products/product-profile';
import { getDefaultExpiration, type WatchlistTarget, type WatchMode } from './watch-identity';

type WatchlistItemLike = { symbol: string; name: string; sector?: string; exchange?: string };

/** A watchlist item as the search lists it. */
export type WatchEntry = WatchlistTarget & { expiration: string; watchMode: WatchMode };

/** Also products that the catalogue no longer has, as long as the item itself names its month. */
export function buildWatchEntries(
  profilesByUnd: ReadonlyMap<string, ProductProfile>,
  items: readonly WatchlistItemLike[],
): WatchEntry[] {
  return items.flatMap((item) => {
    const [productUnd = '', fixedMonth = ''] = item.symbol.split(':');
    const profile = profilesByUnd.get(productUnd);
    const expiration = fixedMonth || (profile ? getDefaultExpiration(profile) : '');
    if (!productUnd || !expiration) return [];
    return {
      productUnd,
      expiration,
      productAlias: profile?.productAlias || (item.name.split(':', 1)[0] ?? ''),
      sector: profile?.sector || item.sector || '',
      exchange: profile ? getExchangeCode(profile) : (item.exchange ?? ''),
      watchMode: fixedMonth ? 'fixed' : 'front',
    };
  });
}
