/*
 * Gathers the application's hooks into one record and derives the runtime's type from it, so a
 * hook added to the function is typed for its readers as well.
 */
import { useCountdown } from '@/components/query-state/use-countdown';
import { useOverseasMarketConfig } from '../../ground/navigation/overseas-market-config';
import { useAuthStore } from '../../ground/session/auth-store';
import {
  useProductProfiles,
  useProductRuntime,
  useRefreshProductProfiles,
} from '../../shared/products/product-runtime';
import { useWatchlist } from '../../shared/watchlist/account-watchlist';
import { useSymbolFilterData } from '../../shared/watchlist/use-symbol-filter-data';
import { useWatchlistFeatureModel } from '../../shared/watchlist/use-watchlist-feature-model';

/** What the application puts at its pages' disposal, under the names by which they ask for it. */
export const createSharedPagesRuntime = () => ({
  useAuthStore,
  useCountdown,
  useOverseasMarketConfig,
  useProductProfiles,
  useProductRuntime,
  useRefreshProductProfiles,
  useSymbolFilterData,
  useWatchlist,
  useWatchlistFeatureModel,
});

type Registry = ReturnType<typeof createSharedPagesRuntime>;

/**
 * Merges the members into the interface in runtime.tsx, which therefore need not import this
 * module or the hooks behind it.
 */
declare module './runtime' {
  interface SharedPagesRuntime extends Registry {}
}
