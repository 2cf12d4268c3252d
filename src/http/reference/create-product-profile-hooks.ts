// biome-ignore-all lint/correctness/noComponentHookFactories: called once, as modules load
import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useCallback, useEffect } from 'react';
import { findProductProfile, type ProductProfile } from '@/shared-core/products/product-profile';
import type { ProductStoreState } from '@/shared-core/products/product-store';
import { type ProductProfileParams, referenceQueries } from './reference-queries';

interface ProductProfileHooksDeps {
  useProductStore: <T>(selector: (state: ProductStoreState) => T) => T;
  /** Read at every call. */
  getProductProfileParams?: () => ProductProfileParams | undefined;
}

const NO_PROFILES: ProductProfile[] = [];

/** Ties the product catalogue to a store that holds the selected product. */
export function createProductProfileHooks({
  useProductStore,
  getProductProfileParams,
}: ProductProfileHooksDeps) {
  const catalogue = () => referenceQueries.productProfiles(getProductProfileParams?.());

  /** For those who must tell a catalogue that loads from an empty one. */
  const useProductProfilesQuery = () => useQuery(catalogue());

  const useProductProfiles = (): ProductProfile[] => useProductProfilesQuery().data ?? NO_PROFILES;

  /** Lets the store pick or confirm its product whenever the catalogue has loaded. */
  function useInitializeProducts(enabled = true) {
    const query = useQuery({ ...catalogue(), enabled });
    const resolveFromCatalog = useProductStore((state) => state.resolveFromCatalog);
    const { data } = query;
    useEffect(() => {
      if (data) resolveFromCatalog(data);
    }, [data, resolveFromCatalog]);
    return query;
  }

  function useProductRuntime() {
    const { data: profiles = NO_PROFILES, isPending, isError } = useProductProfilesQuery();
    const { status, profile, expiration, select, setExpiration } = useProductStore((state) => state);
    const selectByKey = useCallback(
      (productKey: string, nextExpiration?: string | null): boolean => {
        const found = findProductProfile(profiles, productKey);
        if (found) select(found, nextExpiration);
        return found !== undefined;
      },
      [profiles, select],
    );
    return {
      profiles,
      status,
      profile,
      expiration: status === 'ready' ? expiration : null,
      productUnd: profile?.productUnd ?? '',
      isReady: status === 'ready',
      isLoading: isPending || (!isError && status === 'idle'),
      isEmpty: status === 'empty',
      isCatalogError: isError,
      select,
      setExpiration,
      selectByKey,
    };
  }

  function useRefreshProductProfiles() {
    const queryClient = useQueryClient();
    return useCallback(
      () => queryClient.invalidateQueries({ queryKey: catalogue().queryKey }),
      [queryClient],
    );
  }

  return {
    useProductProfiles,
    useProductProfilesQuery,
    useInitializeProducts,
    useProductRuntime,
    useRefreshProductProfiles,
  };
}
