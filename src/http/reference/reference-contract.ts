/** What the market consists of. Both profile lists answer with `CatalogueItem` records. */
export const REFERENCE_PATHS = {
  filters: 'reference/filters',
  /** Every product with options. */
  productProfiles: 'reference/product-profiles',
  /** Every futures product, also those without options. */
  futureProfiles: 'reference/future-profiles',
  /** One text: YYYYMMDD, joined by commas. */
  holidays: 'holidays/:exchange',
} as const;

/** Answer to `filters`. */
export interface ReferenceFiltersReply {
  sectors: { sector: string; sector_alias: string }[];
  exchanges: { exchange: string; exchange_name: string }[];
}
