import type { ProductProfile } from '@/shared-core/products/product-profile';
import { isFrontExp, resolveWatchSymbolId, type WatchMode } from './watch-identity';

export type MonthChipModel = {
  expiration: string;
  /** Its star follows the front month, whichever that is. */
  isFront: boolean;
  watchMode: WatchMode;
  isWatched: boolean;
  isLoading: boolean;
};

/** Names the toggle of a chip that is on its way: cu_front, cu_202509. */
export function watchLoadingKey(productUnd: string, expiration: string, mode: WatchMode): string {
  return `${productUnd}_${mode === 'front' ? 'front' : expiration}`;
}

export function buildMonthChipModel(
  { productUnd }: Pick<ProductProfile, 'productUnd'>,
  expiration: string,
  frontMonth: string,
  watchedSymbols: ReadonlySet<string>,
  loadingItems: ReadonlyMap<string, true>,
): MonthChipModel {
  const isFront = isFrontExp(expiration, frontMonth);
  const watchMode = isFront ? 'front' : 'fixed';
  return {
    expiration,
    isFront,
    watchMode,
    isWatched: watchedSymbols.has(resolveWatchSymbolId(productUnd, expiration, watchMode)),
    isLoading: loadingItems.has(watchLoadingKey(productUnd, expiration, watchMode)),
  };
}
