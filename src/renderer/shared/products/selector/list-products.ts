import type { FilterOption } from '@/shared-core/products/filter-options';
import { compareChinese } from '@/shared-core/products/product-order';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { getSearchTokens } from '@/shared-core/products/product-search';

export type FacetKey = 'sector' | 'exchange';

export interface Facet {
  readonly key: FacetKey;
  /** A sector or an exchange; null for all. */
  readonly value: string | null;
}

export interface ProductFacetOption {
  readonly id: string;
  readonly label: string;
}

/** Exchanges by their names. */
export const toExchangeLabels = (options: readonly FilterOption[]): ReadonlyMap<string, string> =>
  new Map(options.map(({ value, label }) => [value, label || value]));

export function buildSectorFacets(profiles: readonly ProductProfile[]): ProductFacetOption[] {
  const labels = new Map<string, string>();
  for (const { sector, sectorAlias } of profiles) {
    if (sector && !labels.has(sector)) labels.set(sector, sectorAlias || sector);
  }
  return [...labels].map(([id, label]) => ({ id, label }));
}

export function buildExchangeFacets(
  profiles: readonly ProductProfile[],
  exchangeLabels: ReadonlyMap<string, string>,
): ProductFacetOption[] {
  const ids = new Set(profiles.map(({ exchange }) => exchange.trim()).filter(Boolean));
  return [...ids]
    .map((id) => ({ id, label: exchangeLabels.get(id) ?? id }))
    .sort((a, b) => compareChinese(a.label, b.label));
}

/** 0 for the very product, 3 for one that only its sector or exchange matches, null for none. */
function matchRank(
  { productUnd, productAlias, sector, sectorAlias, exchange }: ProductProfile,
  query: string,
  exchangeLabels: ReadonlyMap<string, string>,
): number | null {
  const names = [productUnd.toLowerCase(), productAlias.toLowerCase()];
  if (query === '' || names.includes(query)) return 0;
  if (names.some((name) => name.startsWith(query))) return 1;
  if (names.some((name) => name.includes(query))) return 2;
  // In pinyin: doupo, or dp.
  if (getSearchTokens(productAlias).some((spelt) => spelt.startsWith(query))) return 2;
  const groups = [sectorAlias || sector, exchange, exchangeLabels.get(exchange.trim()) ?? ''];
  return groups.some((name) => name.toLowerCase().includes(query)) ? 3 : null;
}

export interface ProductListInput {
  readonly profiles: readonly ProductProfile[];
  readonly facet: Facet;
  readonly query: string;
  readonly exchangeLabels: ReadonlyMap<string, string>;
  readonly isSelected: (profile: ProductProfile) => boolean;
}

/** What is left of the products: those whose names match best, and of equal ones the selected first. */
export function listProducts({ profiles, facet, query, exchangeLabels, isSelected }: ProductListInput) {
  const wanted = query.trim().toLowerCase();
  return profiles
    .filter((profile) => facet.value === null || profile[facet.key].trim() === facet.value)
    .flatMap((profile) => {
      const rank = matchRank(profile, wanted, exchangeLabels);
      return rank === null ? [] : [{ profile, rank, selected: isSelected(profile) ? 0 : 1 }];
    })
    .sort(
      (a, b) =>
        a.rank - b.rank ||
        a.selected - b.selected ||
        compareChinese(a.profile.productAlias, b.profile.productAlias),
    )
    .map(({ profile }) => profile);
}
