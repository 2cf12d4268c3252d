import { useCountdown } from '@/components/query-state/use-countdown';
import { useAuthStore } from '../account/session/auth-store';
import {
  useProductProfiles,
  useProductRuntime,
  useRefreshProductProfiles,
} from '../products/product-runtime';
import { useWatchlist } from '../watchlist/account-watchlist';
import { useSymbolFilterData } from '../watchlist/use-symbol-filter-data';
import { useWatchlistFeatureModel } from '../watchlist/use-watchlist-feature-model';
import { useOverseasMarketConfig } from './overseas-market-config';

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

declare module './runtime' {
  interface SharedPagesRuntime extends Registry {}
}
