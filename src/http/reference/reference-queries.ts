import { queryOptions } from '@tanstack/react-query';
import { MINUTE_MS } from '@/shared-core/clock';
import { normalizeExchangeOptions, normalizeSectorOptions } from '@/shared-core/products/filter-options';
import { type CatalogueItem, normalizeProductProfile } from '@/shared-core/products/product-profile';
import { recordsIn } from '@/shared-core/records';
import { http } from '../client/api-client';
import { CACHE_TTL } from '../market/cache-lifetimes';
import { REFERENCE_PATHS, type ReferenceFiltersReply } from './reference-contract';

export interface ProductProfileParams extends Readonly<Record<string, boolean>> {
  /** Products of overseas markets as well. */
  add_overseas: boolean;
}

const CATALOGUE_STALE_TIME = 30 * MINUTE_MS;

async function fetchProfiles(path: string, params?: ProductProfileParams) {
  const items = await http<CatalogueItem[] | null>({ path, params });
  return (items ?? []).map(normalizeProductProfile).filter((profile) => profile !== null);
}

export const referenceKeys = {
  filters: () => ['reference', 'filters'] as const,
  productProfiles: (params?: ProductProfileParams) =>
    params
      ? (['reference', 'product-profiles', params] as const)
      : (['reference', 'product-profiles'] as const),
  futureProfiles: () => ['reference', 'future-profiles'] as const,
};

/** What the market consists of: it changes from day to day at most. */
export const referenceQueries = {
  /** The choices of the sector and exchange filters. */
  filters: () =>
    queryOptions({
      queryKey: referenceKeys.filters(),
      queryFn: async () => {
        const { sectors, exchanges } = await http<ReferenceFiltersReply>({
          path: REFERENCE_PATHS.filters,
        });
        return {
          sectorOptions: normalizeSectorOptions(recordsIn(sectors)),
          exchangeOptions: normalizeExchangeOptions(recordsIn(exchanges)),
        };
      },
      staleTime: CACHE_TTL.STATIC,
    }),
  /** Every product with options. */
  productProfiles: (params?: ProductProfileParams) =>
    queryOptions({
      queryKey: referenceKeys.productProfiles(params),
      queryFn: () => fetchProfiles(REFERENCE_PATHS.productProfiles, params),
      staleTime: CATALOGUE_STALE_TIME,
    }),
  /** Every futures product, also those without options. */
  futureProfiles: () =>
    queryOptions({
      queryKey: referenceKeys.futureProfiles(),
      queryFn: () => fetchProfiles(REFERENCE_PATHS.futureProfiles),
      staleTime: CATALOGUE_STALE_TIME,
    }),
};
