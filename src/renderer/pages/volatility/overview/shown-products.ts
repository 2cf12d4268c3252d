/*
 * Keeps the products that pass the user's filters and puts them in order. The filter sees a few
 * fields taken from each entry, while the comparison finds profiles by option product, which is
 * the key of the reply. Object.entries makes a new array, so sorting does not touch the reply.
 */
import type { SkewmapProductData, SkewmapReply } from '@/http/volatility/volatility-contract';
import { compareProductsByProfile } from '@/shared-core/products/product-order';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { passesOverviewFilters } from '../../../shared/market-parts/overview/overview-filter';
import type { OverviewFilters } from '../../../shared/market-parts/overview/overview-settings';

/**
 * An undefined has_night_trading becomes NaN, which is not 0, and so counts as true; '0' gives
 * false.
 */
const toFiltered = ({ ctamap_data }: SkewmapProductData) => ({
  productUnd: ctamap_data.prodUnd,
  sector: ctamap_data.sector,
  exchange: ctamap_data.exchange,
  hasNightTrading: Number(ctamap_data.has_night_trading) !== 0,
});

/** The products that the user wants to see, in the order of all product lists. */
export function selectShownProducts(
  products: SkewmapReply,
  profiles: readonly ProductProfile[],
  filters: OverviewFilters,
  watched: ReadonlySet<string>,
): [product: string, entry: SkewmapProductData][] {
  // If two profiles had the same productOpt, the later one would win.
  const profileOf = new Map(profiles.map((profile) => [profile.productOpt, profile]));
  return Object.entries(products)
    .filter(([, entry]) => passesOverviewFilters(filters, watched, toFiltered(entry)))
    .sort(([a, { ctamap_data: ofA }], [b, { ctamap_data: ofB }]) =>
      compareProductsByProfile(profileOf, a, b, ofA, ofB),
    );
}
