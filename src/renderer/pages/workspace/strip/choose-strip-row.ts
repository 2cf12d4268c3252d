import { parseProductExpirationSymbol } from '@/shared-core/instruments/product-month';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { WatchlistRow } from '../../../shared/watchlist/model/watchlist-row';

/** The card of a product and month, or of a product alone. */
export function findWatchlistRowByResolvedSymbol(
  rows: readonly WatchlistRow[],
  resolvedSymbol: string,
): WatchlistRow | undefined {
  const { productUnd, expiration } = parseProductExpirationSymbol(resolvedSymbol);
  if (!productUnd) return undefined;
  return (
    rows.find(({ symbol }) => symbol === resolvedSymbol) ??
    rows.find((row) => row.productUnd === productUnd && (!expiration || row.linkExpiration === expiration))
  );
}

/** Turns the widgets of the tab to a row; one of an unknown product can't be chosen. */
export function selectWatchlistStripRow(
  row: WatchlistRow,
  profiles: readonly ProductProfile[],
  select: (profile: ProductProfile, expiration: string, symbol: string) => void,
): void {
  const profile = profiles.find(({ productUnd }) => productUnd === row.productUnd);
  if (profile) select(profile, row.linkExpiration, row.symbol);
}
