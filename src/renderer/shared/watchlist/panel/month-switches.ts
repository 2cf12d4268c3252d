import type { WatchlistItemUpdates } from '@/http/watchlist/watchlist-queries';
import { getSymbolId } from '@/shared-core/instruments/product-month';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { resolveWatchlistEntries, type WatchlistItemLike } from '../watchlist-entry';
import { hasNoData, indexProfiles } from './panel-rows';

export type ItemUpdates = Required<WatchlistItemUpdates>;

export const buildMonthUpdates = (
  { productUnd, productAlias }: Pick<ProductProfile, 'productUnd' | 'productAlias'>,
  exp: string,
): ItemUpdates => ({ symbol: getSymbolId(productUnd, exp), name: `${productAlias}:${exp.slice(-4)}` });

/** How many entries have no data, and to what those that can be helped are to turn. */
export function planMonthSwitches(items: readonly WatchlistItemLike[], profiles: readonly ProductProfile[]) {
  const byProduct = indexProfiles(profiles);
  const withoutData = resolveWatchlistEntries(items, profiles).filter((entry) =>
    hasNoData(entry, byProduct.get(entry.productUnd)),
  );
  const switches = withoutData.flatMap(({ item, productUnd, watchMode }) => {
    const profile = byProduct.get(productUnd);
    const first = profile?.availableExpirations[0]?.exp;
    if (watchMode === 'front' || !profile || !first) return [];
    return [{ symbol: item.symbol, updates: buildMonthUpdates(profile, first) }];
  });
  return { count: withoutData.length, switches };
}
