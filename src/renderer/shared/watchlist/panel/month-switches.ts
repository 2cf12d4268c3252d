import { isFateUnknown } from '@/http/client/api-error';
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

/**
 * How many entries have no data, and to what those that can be helped are to turn: each to the first month that is
 * listed, and neither in the list yet nor taken by an entry before it.
 */
export function planMonthSwitches(items: readonly WatchlistItemLike[], profiles: readonly ProductProfile[]) {
  const byProduct = indexProfiles(profiles);
  const entries = resolveWatchlistEntries(items, profiles);
  const withoutData = entries.filter((entry) => hasNoData(entry, byProduct.get(entry.productUnd)));
  const taken = new Set(entries.map(({ resolvedSymbol }) => resolvedSymbol));
  const switches = withoutData.flatMap(({ item, productUnd, watchMode }) => {
    const profile = byProduct.get(productUnd);
    const free = profile?.availableExpirations.find(({ exp }) => !taken.has(getSymbolId(productUnd, exp)));
    if (watchMode === 'front' || !profile || !free) return [];
    const updates = buildMonthUpdates(profile, free.exp);
    taken.add(updates.symbol);
    return [{ symbol: item.symbol, updates }];
  });
  return { count: withoutData.length, switches };
}

/** What became of the entries without data; those that could not be helped have failed. */
export function describeSwitches(results: readonly PromiseSettledResult<unknown>[], count: number): string {
  const done = results.filter(({ status }) => status === 'fulfilled').length;
  const unknown = results.filter(
    (result) => result.status === 'rejected' && isFateUnknown(result.reason),
  ).length;
  const failed = count - done - unknown;
  return [
    `成功切换 ${done} 个合约`,
    ...(failed > 0 ? [`失败 ${failed} 个`] : []),
    ...(unknown > 0 ? [`${unknown} 个结果未知`] : []),
  ].join('，');
}
