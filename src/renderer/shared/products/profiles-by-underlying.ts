import type { ProductProfile } from '@/shared-core/products/product-profile';

/** The profiles of options say more, but not every futures product has options. */
export function profilesByUnderlying(
  futures: readonly ProductProfile[],
  options: readonly ProductProfile[],
): ReadonlyMap<string, ProductProfile> {
  return new Map([...futures, ...options].map((profile) => [profile.productUnd, profile]));
}
