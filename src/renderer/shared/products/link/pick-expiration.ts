import { getFrontMonthExp } from '@/shared-core/products/product-expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';

/** The preferred month while the product lists it, else its front month; empty when it has none. */
export function pickExpiration(
  profile: Pick<ProductProfile, 'availableExpirations' | 'frontMonthExp'>,
  preferred: string,
): string {
  const isListed = profile.availableExpirations.some(({ exp }) => exp === preferred);
  return isListed ? preferred : (getFrontMonthExp(profile) ?? '');
}
