import { filterProfiles } from '@/shared-core/products/product-filter';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { scoreProduct } from '@/shared-core/products/product-search';
import type { CATALOG_MODES, OMNISEARCH_MODES, SymbolListRow } from './result-rows';
import { appendSection } from './result-rows';
import { searchSymbols } from './search-symbols';
import { filterSearchToolEntries, type SearchToolEntry } from './tool-entries';
import type { WatchEntry } from './watch-entries';

export type CatalogMode = (typeof CATALOG_MODES)[number]['key'];
export type OmnisearchMode = (typeof OMNISEARCH_MODES)[number]['key'];

type CatalogQuestion = {
  mode: CatalogMode;
  /** A sector or an exchange; empty for all. */
  facet: string;
  query: string;
  /** Whether a contract code finds its month, as in the search dialog. */
  readsContractCodes: boolean;
  /** In the order of their names. */
  profiles: readonly ProductProfile[];
  watchEntries: readonly WatchEntry[];
};

export function buildCatalogRows(question: CatalogQuestion): SymbolListRow[] {
  const { mode, facet, query, profiles, watchEntries } = question;
  if (mode === 'watch') {
    const scoreOf = ({ productUnd, productAlias }: WatchEntry) =>
      scoreProduct(productUnd, productAlias, query);
    const found = query
      ? watchEntries.filter((entry) => scoreOf(entry) > 0).sort((a, b) => scoreOf(b) - scoreOf(a))
      : watchEntries;
    return found.map((entry) => ({ kind: 'watch', entry }));
  }
  if (!question.readsContractCodes) {
    return filterProfiles({ profiles, facet, mode, query, presorted: true }).map((profile) => ({
      kind: 'profile',
      profile,
    }));
  }
  const results = searchSymbols(profiles, [], [], query, 'profile').filter((row) => row.kind === 'profile');
  const found = results.map(({ profile }) => profile);
  const admitted = new Set(filterProfiles({ profiles: found, facet, mode, query: '', presorted: true }));
  return results.flatMap(({ profile, expiration }) =>
    admitted.has(profile) ? { kind: 'profile', profile, expiration } : [],
  );
}

type OmnisearchQuestion = {
  mode: OmnisearchMode;
  query: string;
  profiles: readonly ProductProfile[];
  tools: readonly SearchToolEntry[];
};

export function buildOmnisearchRows({ mode, query, profiles, tools }: OmnisearchQuestion): SymbolListRow[] {
  if (!query) return [];
  const foundTools = mode === 'profile' ? [] : filterSearchToolEntries(tools, query);
  const foundProfiles =
    mode === 'tool' ? [] : filterProfiles({ profiles, facet: '', mode: 'sector', query, presorted: true });
  return [
    ...appendSection(
      'tool',
      foundTools.map((tool) => ({ kind: 'tool' as const, tool })),
    ),
    ...appendSection(
      'profile',
      foundProfiles.map((profile) => ({ kind: 'profile' as const, profile })),
    ),
  ];
}
