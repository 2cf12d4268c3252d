import type { AvailableExpiration, ProductProfile } from '@/shared-core/products/product-profile';
import { passesOverviewFilters } from '../../../shared/market-parts/overview/overview-filter';
import type { OverviewFilters } from '../../../shared/market-parts/overview/overview-settings';
import { compareVolatilityProducts } from '../term-metadata';
import type { VolTsAllData, VolTsProductData } from './all-products';

interface ShownProduct {
  readonly productUnd: string;
  readonly productAlias: string;
  readonly productData: VolTsProductData;
  readonly expirations: readonly AvailableExpiration[] | undefined;
}

/** The products that the user wants to see, in the order of all product lists. */
export function selectShownProducts(
  products: VolTsAllData,
  profiles: readonly ProductProfile[],
  filters: OverviewFilters,
  watched: ReadonlySet<string>,
): ShownProduct[] {
  const profileOf = new Map(
    profiles.flatMap((profile) => (profile.productOpt ? [[profile.productOpt, profile]] : [])),
  );
  return Object.entries(products)
    .filter(([product]) => passesOverviewFilters(filters, watched, profileOf.get(product)))
    .sort(([a], [b]) => compareVolatilityProducts(profileOf, a, b))
    .map(([product, productData]) => {
      const profile = profileOf.get(product);
      const { productUnd = product, productAlias = product } = profile ?? {};
      return { productUnd, productAlias, productData, expirations: profile?.availableExpirations };
    });
}
