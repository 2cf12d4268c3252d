import { compareText } from './product-order';
import { getExchangeCode, type ProductProfile } from './product-profile';
import { normalizeSearchQuery, scoreProduct } from './product-search';

export interface FacetStats {
  sectors: Map<string, number>;
  exchanges: Map<string, number>;
}

export function buildFacetStats(profiles: readonly ProductProfile[]): FacetStats {
  const stats: FacetStats = { sectors: new Map(), exchanges: new Map() };
  const count = (counts: Map<string, number>, value: string) => {
    if (value) counts.set(value, (counts.get(value) ?? 0) + 1);
  };
  for (const profile of profiles) {
    count(stats.sectors, profile.sector);
    count(stats.exchanges, getExchangeCode(profile));
  }
  return stats;
}

export interface ProfileFilter {
  profiles: readonly ProductProfile[];
  /** A sector or an exchange; empty for all. */
  facet: string;
  mode: string;
  query: string;
  presorted?: boolean;
}

export function filterProfiles({
  profiles,
  facet,
  mode,
  query,
  presorted = false,
}: ProfileFilter): ProductProfile[] {
  const byName = (a: ProductProfile, b: ProductProfile) => compareText(a.productAlias, b.productAlias);
  const facetOf = (profile: ProductProfile) =>
    mode === 'sector' ? profile.sector : getExchangeCode(profile);
  const sorted = presorted ? profiles : [...profiles].sort(byName);
  const admitted = sorted.filter((profile) => facet === '' || facetOf(profile) === facet);
  if (normalizeSearchQuery(query) === '') return admitted;
  return admitted
    .map((profile) => ({ profile, score: scoreProduct(profile.productUnd, profile.productAlias, query) }))
    .filter(({ score }) => score > 0)
    .sort((a, b) => b.score - a.score || byName(a.profile, b.profile))
    .map(({ profile }) => profile);
}
