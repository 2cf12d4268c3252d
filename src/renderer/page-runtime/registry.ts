import { useCountdown } from '@/components';
import { useOverseasMarketConfig } from '@/shared-pages';
import { useAuthStore } from '../account/session';
import { useProductProfiles, useProductRuntime, useRefreshProductProfiles } from '../products';
import { useSymbolFilterData, useWatchlist, useWatchlistFeatureModel } from '../watchlist';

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

declare module '@/shared-pages/runtime' {
  interface SharedPagesRuntime extends Registry {}
}
