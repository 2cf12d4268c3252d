import { resolveExpirationForProfile } from './product-expiry';
import { findProductProfile, type ProductProfile } from './product-profile';

export interface ProductIntent {
  productKey: string;
  expiration: string | null;
}

export type ProductSelection =
  | { status: 'ready'; profile: ProductProfile; productKey: string; expiration: string | null }
  | { status: 'empty'; profile: null; productKey: string; expiration: null };

/** The product and month that a page shows, given what it last showed. */
export function resolveProductSelection(
  profiles: readonly ProductProfile[],
  { productKey, expiration }: ProductIntent,
): ProductSelection {
  const profile = findProductProfile(profiles, productKey) ?? profiles[0];
  if (!profile) return { status: 'empty', profile: null, productKey, expiration: null };
  return {
    status: 'ready',
    profile,
    productKey: profile.productOpt,
    expiration: resolveExpirationForProfile(profile, expiration),
  };
}
