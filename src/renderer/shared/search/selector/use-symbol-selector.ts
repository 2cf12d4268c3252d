import { useState } from 'react';
import { getExchangeCode, type ProductProfile } from '@/shared-core/products/product-profile';
import { toggleWatchlistEntry } from '../toggle-watchlist-entry';
import type { SymbolFilterData } from '../use-symbol-filter-model';
import { buildWatchLabel, isFrontExp, resolveWatchSymbolId } from '../watch-identity';

/** What both forms of the selector know of the product and month on the page. */
export function useSymbolSelector(
  data: SymbolFilterData,
  activeProfile: ProductProfile | null | undefined,
  currentExpiration: string | null | undefined,
) {
  const [isOpen, setIsOpen] = useState(false);
  const [isLoading, setIsLoading] = useState(false);
  // An empty front month says that the product has none; its months are then followed one by one.
  const isFrontSelected = isFrontExp(currentExpiration ?? '', activeProfile?.frontMonthExp);
  const watchMode = isFrontSelected ? 'front' : 'fixed';
  const symbol =
    activeProfile?.productUnd && currentExpiration
      ? resolveWatchSymbolId(activeProfile.productUnd, currentExpiration, watchMode)
      : undefined;
  const isAlreadyWatched = data.watchlistItems.some((item) => item.symbol === symbol);

  async function toggleWatchlist(event: { stopPropagation(): void }): Promise<void> {
    event.stopPropagation();
    if (!activeProfile || !currentExpiration || !symbol) return;
    setIsLoading(true);
    await toggleWatchlistEntry(data, {
      symbol,
      name: buildWatchLabel(activeProfile.productAlias, currentExpiration, watchMode),
      sector: activeProfile.sector,
      exchange: getExchangeCode(activeProfile),
      isWatched: isAlreadyWatched,
    });
    setIsLoading(false);
  }

  return {
    isOpen,
    setIsOpen,
    /** What the star follows; absent where there is nothing to follow. */
    watchExpiration: symbol && (isFrontSelected ? '主力' : (currentExpiration ?? undefined)),
    isFrontSelected,
    isAlreadyWatched,
    isLoading,
    toggleWatchlist,
  };
}
