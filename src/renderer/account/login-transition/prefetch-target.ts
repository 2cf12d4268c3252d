import type { QueryClient } from '@tanstack/react-query';
import { marketQueries } from '@/http/market/market-queries';
import { referenceQueries } from '@/http/reference/reference-queries';
import { watchlistQueries } from '@/http/watchlist/watchlist-queries';
import market from '../../market/market.page';

const OVERSEAS_TOO = { add_overseas: true };

/** Has the first page's data on its way while the entrance plays. What fails, the page loads itself. */
export function prefetchTarget(queryClient: QueryClient, targetPath: string, userId?: number): void {
  if (targetPath !== market.path) return;
  void queryClient.prefetchQuery(referenceQueries.filters());
  void queryClient.prefetchQuery(referenceQueries.productProfiles(OVERSEAS_TOO));
  void queryClient.prefetchQuery(referenceQueries.futureProfiles());
  void queryClient.prefetchQuery(marketQueries.ctamapAll(OVERSEAS_TOO));
  if (userId !== undefined) void queryClient.prefetchQuery(watchlistQueries.snapshot(String(userId)));
}
