import { useCallback, useMemo } from 'react';
import type { AdjacentDirection } from '../../ground/navigation/adjacent-navigation';
import { useNavigation, usePathname, useSearchParams } from '../../ground/navigation/navigation';
import { currentPathname, isPathWithin } from '../../ground/navigation/paths';
import {
  buildWatchlistSelectionPath,
  resolveWatchlistNavContext,
  WATCHLIST_NAV_PREFIXES,
} from '../../ground/navigation/watchlist-paths';
import lightChart from '../../pages/light-chart/light-chart.page';
import { productStore, useProductProfiles } from '../../shared/products/product-runtime';
import { useWatchlist } from '../../shared/watchlist/account-watchlist';
import {
  pickAdjacentWatchlistEntry,
  resolveWatchlistEntries,
  toWatchlistRouteCode,
} from '../../shared/watchlist/watchlist-entry';

/** The product on a page. One that shows products without naming any in its address shows the shared one. */
function getShownCode(path: string): string {
  const { currentCode, matchMode } = resolveWatchlistNavContext(path);
  if (currentCode !== null) return currentCode;
  const { profile, expiration } = productStore.getState();
  if (!profile || !WATCHLIST_NAV_PREFIXES.some(({ prefix }) => isPathWithin(path, prefix))) return '';
  return matchMode === 'productUnd'
    ? profile.productUnd
    : toWatchlistRouteCode(profile.productUnd, expiration ?? '');
}

/** Leads from the product of the page to the one before or after it in the watchlist. */
export function useWatchlistAdjacentNavigation() {
  const { items } = useWatchlist();
  const profiles = useProductProfiles();
  const { push } = useNavigation();
  const pathname = usePathname();
  const search = useSearchParams().toString();
  const entries = useMemo(
    () => resolveWatchlistEntries(items, profiles).filter(({ resolvedSymbol }) => resolvedSymbol),
    [items, profiles],
  );

  const findTarget = useCallback(
    (path: string, direction: AdjacentDirection) => {
      const { matchMode } = resolveWatchlistNavContext(path);
      return pickAdjacentWatchlistEntry(entries, getShownCode(path), direction, { matchMode });
    },
    [entries],
  );
  const navigateAdjacent = useCallback(
    (direction: AdjacentDirection): boolean => {
      // A held key is faster than the pages: the next step starts where the last one leads.
      const from = currentPathname() || pathname;
      const target = findTarget(from, direction);
      // Only there the query is the view's; elsewhere it belongs to the product.
      const query = isPathWithin(from, lightChart.path) ? search : '';
      const path = target && buildWatchlistSelectionPath(from, target.productUnd, target.expiration, query);
      if (path) push(path);
      return Boolean(path);
    },
    [findTarget, pathname, search, push],
  );
  return { canNavigate: findTarget(pathname, 'next') !== null, navigateAdjacent };
}
