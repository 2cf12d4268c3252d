/*
 * Warms the query cache and the page code for the page that follows the entrance. The market gets
 * its data requested in parallel, any other target only its page module. Nothing is awaited by the
 * caller, and failures stay silent.
 */
import type { QueryClient } from '@tanstack/react-query';
import { marketQueries } from '@/http/market/market-queries';
import { referenceQueries } from '@/http/reference/reference-queries';
import { watchlistQueries } from '@/http/watchlist/watchlist-queries';
import { buildPreviewCode } from '@/shared-core/series/preview-series';
import { loadSectorIcons } from '../../../ground/icons/sector-icons';
import { preloadPage } from '../../../ground/navigation/page-views';
import market from '../../market/market.page';

const OVERSEAS_TOO = { add_overseas: true };

/** The products, and with them the lines of their day, which take longest. */
async function prefetchMarket(queryClient: QueryClient): Promise<void> {
  const products = marketQueries.ctamapAll(OVERSEAS_TOO);
  await queryClient.prefetchQuery(products);
  // `prefetchQuery` does not reject; after a failure the cache has no rows, the list of codes is
  // empty and the second request is left out.
  const rows = queryClient.getQueryData(products.queryKey) ?? [];
  const codes = rows.map(({ prodUnd, exp }) => buildPreviewCode(prodUnd, exp)).filter(Boolean);
  if (codes.length > 0) await queryClient.prefetchQuery(marketQueries.priceVolatilityPreview(codes));
}

/** Has the first page on its way while the entrance plays. What fails, the page loads itself. */
export function prefetchTarget(queryClient: QueryClient, targetPath: string, userId?: number): void {
  // The market page is imported statically above, so only other pages need their module loaded.
  if (targetPath !== market.path) {
    preloadPage(targetPath).catch(() => {});
    return;
  }
  void queryClient.prefetchQuery(referenceQueries.filters());
  void queryClient.prefetchQuery(referenceQueries.productProfiles(OVERSEAS_TOO));
  void queryClient.prefetchQuery(referenceQueries.futureProfiles());
  void prefetchMarket(queryClient);
  loadSectorIcons();
  // Skipped without a user; when the id arrives later, the page's effect calls this again.
  if (userId !== undefined) void queryClient.prefetchQuery(watchlistQueries.snapshot(String(userId)));
}
