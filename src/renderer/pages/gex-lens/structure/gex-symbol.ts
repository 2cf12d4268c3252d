import { toOptionProductCode } from '@/shared-core/instruments/product-codes';
import type { ProductProfile } from '@/shared-core/products/product-profile';

/** The month that the page is about. */
export interface GexSymbol {
  profile: ProductProfile;
  /** YYYYMM */
  expiry: string;
  /** M:202509, in the window's pages and reports. */
  key: string;
  /** By which the exposures are asked for. */
  productOpt: string;
}

export const gexSymbolOf = (profile: ProductProfile, expiry: string): GexSymbol => ({
  profile,
  expiry,
  key: `${profile.productUnd}:${expiry}`,
  productOpt: toOptionProductCode(profile.productUnd),
});
