import { useOverseasMarketConfig } from '@/shared-pages';
import { useAuthStore } from '../account/session';

/** What the application puts at its pages' disposal, under the names by which they ask for it. */
export const createSharedPagesRuntime = () => ({ useAuthStore, useOverseasMarketConfig });

type Registry = ReturnType<typeof createSharedPagesRuntime>;

declare module '@/shared-pages/runtime' {
  interface SharedPagesRuntime extends Registry {}
}
