/*
 * Finds the neighbour of the current page's product in the watchlist and moves there. The path
 * tells which entry is current, and the same search serves both the move and the check whether one
 * is possible.
 */
import { useCallback, useMemo } from 'react';
import lightChart from '../../light-chart/light-chart.page';
import { useNavigation, usePathname, useSearchParams } from '../../page-runtime/navigation';
import { useProductProfiles } from '../../products/product-runtime';
import { isPathWithin } from '../../routes/paths';
import { buildWatchlistSelectionPath, resolveWatchlistNavContext } from '../../routes/watchlist-paths';
import type { AdjacentDirection } from '../../search/adjacent-navigation';
import { useWatchlist } from '../account-watchlist';
import { pickAdjacentWatchlistEntry, resolveWatchlistEntries } from '../watchlist-entry';

/** Leads from the product of the page to the one before or after it in the watchlist. */
export function useWatchlistAdjacentNavigation() {
  const { items } = useWatchlist();
  const profiles = useProductProfiles();
  const { push } = useNavigation();
  const pathname = usePathname();
  // As a string the query is compared by its content, so the callback below changes only when the
  // query does.
  const search = useSearchParams().toString();
  // Entries without a resolved symbol are left out, so stepping passes over them.
  const entries = useMemo(
    () => resolveWatchlistEntries(items, profiles).filter(({ resolvedSymbol }) => resolvedSymbol),
    [items, profiles],
  );

  const findTarget = useCallback(
    (direction: AdjacentDirection) => {
      const { currentCode, matchMode } = resolveWatchlistNavContext(pathname);
      return pickAdjacentWatchlistEntry(entries, currentCode ?? '', direction, { matchMode });
    },
    [entries, pathname],
  );
  const navigateAdjacent = useCallback(
    (direction: AdjacentDirection): boolean => {
      // The target is looked up at the time of the call, from the entries and path of the latest
      // render.
      const target = findTarget(direction);
      // Only there the query is the view's; elsewhere it belongs to the product.
      const query = isPathWithin(pathname, lightChart.path) ? search : '';
      // Without a target there is no path either; nothing is pushed and the caller gets false.
      const path =
        target && buildWatchlistSelectionPath(pathname, target.productUnd, target.expiration, query);
      if (path) push(path);
      return Boolean(path);
    },
    [findTarget, pathname, search, push],
  );
  return { canNavigate: findTarget('next') !== null, navigateAdjacent };
}
