import { formatYYMM } from '@/shared-core/instruments/expiry';
import { filterProfiles } from '@/shared-core/products/product-filter';
import { getExchangeCode, type ProductProfile } from '@/shared-core/products/product-profile';
import type { SearchDocEntry } from './doc-entries';
import { type DocSearchScope, getDocSearchScope, matchesDocTerm, type SearchScopeId } from './scopes';
import { filterSearchToolEntries, type SearchToolEntry } from './tool-entries';
import { getDefaultExpiration } from './watch-identity';

type ProfileResult = {
  kind: 'profile';
  id: string;
  profile: ProductProfile;
  /** The listed month that a contract code named. */
  expiration?: string;
};

export type SearchResult =
  | ProfileResult
  | { kind: 'tool'; id: string; tool: SearchToolEntry }
  | { kind: DocSearchScope; id: string; doc: SearchDocEntry };

/** How many results of a kind stand among those of the others; products are never cut. */
const MIXED_RESULT_LIMIT = 5;

/** Zhengzhou writes SR509, the others cu2509. */
const CONTRACT_CODE = /^([a-z]+)(\d{3,4})$/;

/** Without a scope it searches everything, and finds nothing for an empty query. */
export function searchSymbols(
  profiles: readonly ProductProfile[],
  tools: readonly SearchToolEntry[],
  docs: readonly SearchDocEntry[],
  query: string,
  scope?: SearchScopeId,
): SearchResult[] {
  const term = query.trim().toLowerCase();
  if (term === '' && !scope) return [];
  const limit = scope ? undefined : MIXED_RESULT_LIMIT;
  const isWanted = (kind: SearchScopeId) => !scope || scope === kind;

  const findTools = () => (term ? filterSearchToolEntries(tools, term) : tools).slice(0, limit);
  const findDocs = (kind: DocSearchScope) =>
    docs.filter((doc) => getDocSearchScope(doc) === kind && matchesDocTerm(doc, term)).slice(0, limit);

  return [
    ...(isWanted('profile') ? searchProfiles(profiles, term) : []),
    ...(isWanted('tool') ? findTools() : []).map((tool) => ({
      kind: 'tool' as const,
      id: `tool:${tool.id}`,
      tool,
    })),
    ...(['tutorial', 'faq'] as const)
      .filter(isWanted)
      .flatMap((kind) => findDocs(kind).map((doc) => ({ kind, id: `${kind}:${doc.id}`, doc }))),
  ];
}

/**
 * `term` comes trimmed and in lower case. cu2509 finds that month of copper and nothing else, while
 * zhongzheng1000 is a name that only looks like a contract.
 */
function searchProfiles(profiles: readonly ProductProfile[], term: string): ProfileResult[] {
  const toResult = (profile: ProductProfile, expiration?: string): ProfileResult => ({
    kind: 'profile',
    id: `profile:${profile.productUnd}`,
    profile,
    expiration,
  });
  const [, product, month = ''] = CONTRACT_CODE.exec(term) ?? [];
  const named = profiles.filter(
    (profile) =>
      profile.productUnd.toLowerCase() === product &&
      (month.length === 4 || getExchangeCode(profile) === 'CZCE'),
  );
  if (named.length === 0) {
    const found = filterProfiles({ profiles, facet: '', mode: 'sector', query: term });
    return found.map((profile) => toResult(profile));
  }
  return named.flatMap((profile) => {
    const listed = profile.availableExpirations.find(({ exp }) => formatYYMM(exp).endsWith(month));
    return listed ? [toResult(profile, listed.exp)] : [];
  });
}

/** The month that choosing a result opens; empty when there is none. */
export function getResultExpiration(result: SearchResult): string {
  if (result.kind !== 'profile') return '';
  return result.expiration || getDefaultExpiration(result.profile);
}

export function isDocResult(result: SearchResult): result is Extract<SearchResult, { kind: DocSearchScope }> {
  return result.kind === 'tutorial' || result.kind === 'faq';
}
