import { getFrontMonthExp } from '@/shared-core/products/product-expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';

type Expirations = Pick<ProductProfile, 'productUnd' | 'frontMonthExp' | 'availableExpirations'>;

/** The front month where it is listed, else the first month that is. */
export function resolveOptionChainDefaultExpiration(profile: Expirations | null | undefined): string | null {
  return profile ? getFrontMonthExp(profile) : null;
}

/** At most one month is open; asking for it again closes it. */
export function toggleOptionChainExpiration(
  currentExpiration: string | null | undefined,
  requestedExpiration: string,
): string | null {
  return requestedExpiration === currentExpiration ? null : requestedExpiration;
}

/** The open month, unless it was opened for another product or is listed no more. */
export function resolveExpandedExpiration(
  profile: Expirations | null | undefined,
  selection: { productUnd: string; expiration: string } | null | undefined,
): string | null {
  if (!profile || selection?.productUnd !== profile.productUnd) return null;
  const isListed = profile.availableExpirations.some(({ exp }) => exp === selection.expiration);
  return isListed ? selection.expiration : null;
}

export function getOptionChainExpirationAriaLabel(expirationLabel: string, isExpanded: boolean): string {
  return `${isExpanded ? '收起' : '展开'}${expirationLabel}到期月`;
}
