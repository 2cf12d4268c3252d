import { useCallback } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { ProductLinkValue } from '../../../ground/desk/tabs/link-types';
import { resolveCtpUnderlyingContractCode } from '../../trading/positions/linked-products';
import { useCtpTradingState } from '../../trading/provider/hooks';
import { useFutureProductProfiles, useProductProfilesQuery } from '../product-runtime';

/** Products with options, or every futures product. */
export type ProductCatalog = 'product' | 'future';

const NO_PROFILES: readonly ProductProfile[] = [];

/** Turns a product and month into what a tab's widgets follow: with it comes the contract of the trading front. */
export function useWorkspaceProductValueBuilder(catalog: ProductCatalog = 'product') {
  const products = useProductProfilesQuery();
  const futures = useFutureProductProfiles(catalog === 'future');
  const { data: profiles = NO_PROFILES, isLoading } = catalog === 'future' ? futures : products;
  const instruments = useCtpTradingState((state) => state.instruments);
  const buildValue = useCallback(
    (profile: ProductProfile, expiration: string): ProductLinkValue => ({
      kind: 'product',
      selection: { productUnd: profile.productUnd, expiration },
      instrumentId: resolveCtpUnderlyingContractCode(profile, expiration, instruments),
      isWithoutLogin: instruments.length === 0,
    }),
    [instruments],
  );
  return { buildValue, isLoading, profiles };
}
