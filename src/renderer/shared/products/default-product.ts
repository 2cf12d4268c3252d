import type { ProductProfile } from '@/shared-core/products/product-profile';

/** What widgets show while nothing else decides. */
export const DEFAULT_PRODUCT_UND = 'au';

/** The profile of the default product, or the first by name. */
export function pickDefaultProduct(profiles: readonly ProductProfile[]): ProductProfile | undefined {
  const byName = (a: ProductProfile, b: ProductProfile) =>
    a.productAlias.localeCompare(b.productAlias, 'zh-CN');
  return (
    profiles.find(({ productUnd }) => productUnd.toLowerCase() === DEFAULT_PRODUCT_UND) ??
    profiles.toSorted(byName)[0]
  );
}
