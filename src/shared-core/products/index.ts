export {
  buildFacetOptions,
  type FacetOption,
  type FilterOption,
  normalizeExchangeOptions,
  normalizeSectorOptions,
  prependAllFilterOption,
} from './filter-options';
export {
  getFrontMonthExp,
  isExpirationExpired,
  resolveExpirationForProfile,
  resolveExpirationFromInstrument,
} from './product-expiry';
export {
  type ExpiryOption,
  normalizeProductExpiryOptions,
  normalizeRawExpiryOptions,
  type ProductExpiryOption,
} from './product-expiry-options';
export { buildFacetStats, type FacetStats, filterProfiles, type ProfileFilter } from './product-filter';
export {
  compareExpiry,
  compareNullableNumber,
  compareNumericWithMissing,
  compareProductsByProfile,
  compareSymbolSelectorLabels,
  getProductSectorRank,
  type ProductMetadata,
  toSortableGuiOrder,
} from './product-order';
export {
  type AvailableExpiration,
  buildOptionSeriesTitle,
  buildUnderlyingSeriesTitle,
  type CatalogueItem,
  findProductProfile,
  getExchangeCode,
  isEtfProduct,
  normalizeProductProfile,
  type ProductProfile,
} from './product-profile';
export { buildSearchText, getSearchTokens, normalizeSearchQuery, scoreSearchFields } from './product-search';
export { type ProductIntent, type ProductSelection, resolveProductSelection } from './product-selection';
export { createProductStore, type ProductStore, type ProductStoreState } from './product-store';
