import { isUnanswered } from '@/http/client/api-error';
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

/** What became of the entries without data; those that could not be helped have failed. */
export function describeSwitches(results: readonly PromiseSettledResult<unknown>[], count: number): string {
  const done = results.filter(({ status }) => status === 'fulfilled').length;
  const unknown = results.filter(
    (result) => result.status === 'rejected' && isUnanswered(result.reason),
  ).length;
  const failed = count - done - unknown;
  return [
    `成功切换 ${done} 个合约`,
    ...(failed > 0 ? [`失败 ${failed} 个`] : []),
    ...(unknown > 0 ? [`${unknown} 个没有收到回复`] : []),
  ].join('，');
}
