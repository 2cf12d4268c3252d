import { useQuery } from '@tanstack/react-query';
import { useStore } from 'zustand';
import { createProductProfileHooks } from '@/http/reference/create-product-profile-hooks';
import { referenceQueries } from '@/http/reference/reference-queries';
import { createProductStore, type ProductStoreState } from '@/shared-core/products/product-store';
import { getGlobalOverseasMarketConfig } from '../../ground/navigation/overseas-market-config';

/** The product and month that the pages of this window share. */
export const productStore = createProductStore({ persistConfig: { name: 'quorvane-tarvik-product' } });

export const useProductStore = <T>(selector: (state: ProductStoreState) => T): T =>
  useStore(productStore, selector);

export const {
  useProductProfiles,
  useProductProfilesQuery,
  useInitializeProducts,
  useProductRuntime,
  useRefreshProductProfiles,
} = createProductProfileHooks({
  useProductStore,
  getProductProfileParams: () => ({ add_overseas: getGlobalOverseasMarketConfig().enableOverseasMarkets }),
});

/** Every futures product, also those without options; loaded only while `enabled`. */
export const useFutureProductProfiles = (enabled = true) =>
  useQuery({ ...referenceQueries.futureProfiles(), enabled });
