import {
  buildDataviewUnderlyingSymbol,
  parseProductExpirationSymbol,
} from '@/shared-core/instruments/product-month';
import type { ProductProfile } from '@/shared-core/products/product-profile';

export interface DataviewSubscription {
  /** The code under which the live quote comes. */
  dataviewInstr: string;
  /** The watchlist's name for the same contract. */
  marketSymbol: string;
}

/** Finds the live quotes of watchlist symbols; those without a month or a known product have none. */
export function createDataviewSubscriptions(
  symbols: readonly string[],
  productProfiles: readonly ProductProfile[],
): DataviewSubscription[] {
  const profiles = new Map(productProfiles.map((profile) => [profile.productUnd, profile]));
  return symbols.flatMap((marketSymbol) => {
    const { productUnd, expiration } = parseProductExpirationSymbol(marketSymbol);
    const profile = profiles.get(productUnd);
    if (!profile?.symbolUnd || !expiration) return [];
    return [{ dataviewInstr: buildDataviewUnderlyingSymbol(profile, expiration), marketSymbol }];
  });
}
