import { useCallback, useMemo, useRef, useState } from 'react';
import type { WatchlistItem } from '@/http/watchlist/watchlist-contract';
import { buildFacetOptions, type FilterOption } from '@/shared-core/products/filter-options';
import { buildFacetStats } from '@/shared-core/products/product-filter';
import { compareText } from '@/shared-core/products/product-order';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { buildCatalogRows, buildOmnisearchRows, type CatalogMode, type OmnisearchMode } from './list-rows';
import { watchLoadingKey } from './month-chip';
import type { SelectableListRow } from './result-rows';
import type { SymbolSelectHandler } from './symbol-channels';
import type { WatchlistEdits } from './toggle-watchlist-entry';
import type { SearchToolEntry } from './tool-entries';
import { buildWatchEntries } from './watch-entries';
import { getDefaultExpiration, isFrontExp, resolveWatchSymbolId, toWatchlistTarget } from './watch-identity';
import { useWatchlistActions } from './watchlist-actions';

/** What a symbol picker offers and marks: the products, their filters, the user's watchlist. */
export type SymbolFilterData = WatchlistEdits & {
  profiles: readonly ProductProfile[];
  sectorOptions: readonly FilterOption[];
  exchangeOptions: readonly FilterOption[];
  watchlistItems: readonly WatchlistItem[];
  isAuthenticated: boolean;
};

export type SymbolFilterModelInput = {
  data: SymbolFilterData;
  /** "catalog" picks among the products, "omnisearch" finds pages as well. */
  variant: 'catalog' | 'omnisearch';
  /** Without it, months are followed, and by a click no longer. */
  onSelect?: SymbolSelectHandler;
  onSelectTool?: (href: string) => void;
  toolEntries?: readonly SearchToolEntry[];
  onDismiss?: () => void;
  /** The text of the dialog around it, in place of one of its own. */
  externalQuery?: string;
};

const NO_TOOLS: readonly SearchToolEntry[] = [];

/** The state of a product picker, the rows that follow from it, and what choosing one does. */
export function useSymbolFilterModel(input: SymbolFilterModelInput) {
  const { data, variant, onSelect, toolEntries = NO_TOOLS, externalQuery } = input;
  const { profiles, watchlistItems, sectorOptions, exchangeOptions } = data;
  const [mode, setMode] = useState<CatalogMode | OmnisearchMode>(variant === 'catalog' ? 'sector' : 'all');
  const [facet, setFacet] = useState('');
  const [ownQuery, setQuery] = useState('');
  const query = externalQuery ?? ownQuery;
  const watchlist = useWatchlistActions(data);

  const sorted = useMemo(
    () => profiles.toSorted((a, b) => compareText(a.productAlias, b.productAlias)),
    [profiles],
  );
  const watchEntries = useMemo(
    () =>
      buildWatchEntries(new Map(profiles.map((profile) => [profile.productUnd, profile])), watchlistItems),
    [profiles, watchlistItems],
  );
  const facetOptions = useMemo(() => {
    if (mode !== 'sector' && mode !== 'exchange') return [];
    const { sectors, exchanges } = buildFacetStats(profiles);
    const [counts, options] = mode === 'sector' ? [sectors, sectorOptions] : [exchanges, exchangeOptions];
    return buildFacetOptions(counts, new Map(options.map(({ value, label }) => [value, label])));
  }, [mode, profiles, sectorOptions, exchangeOptions]);

  // From the text as it stands: rows that lag behind it would let Enter choose a product of an earlier text.
  const listRows = useMemo(() => {
    const term = query.trim().toLowerCase();
    if (mode === 'all' || mode === 'profile' || mode === 'tool') {
      return buildOmnisearchRows({ mode, query: term, profiles: sorted, tools: toolEntries });
    }
    const readsContractCodes = externalQuery !== undefined;
    return buildCatalogRows({ mode, facet, query: term, readsContractCodes, profiles: sorted, watchEntries });
  }, [mode, facet, query, externalQuery, sorted, toolEntries, watchEntries]);

  // The rows keep these for as long as they stand, whatever the surroundings pass meanwhile.
  const latest = useRef(input);
  latest.current = input;
  const handleSelect = useCallback((productUnd: string, expiration: string) => {
    latest.current.onSelect?.({ productUnd, expiration });
    latest.current.onDismiss?.();
  }, []);
  const handleSelectTool = useCallback((href: string) => {
    if (!latest.current.onSelectTool) return;
    latest.current.onSelectTool(href);
    latest.current.onDismiss?.();
  }, []);

  function follow(profile: ProductProfile, expiration: string): void {
    const { productUnd, frontMonthExp } = profile;
    const { watchedSymbols, loadingItems, toggleWatchlistItem } = watchlist;
    const mode = isFrontExp(expiration, frontMonthExp) ? 'front' : 'fixed';
    // The front month may also have been followed for itself.
    const isFollowed = ([mode, 'fixed'] as const).some((either) =>
      watchedSymbols.has(resolveWatchSymbolId(productUnd, expiration, either)),
    );
    const isOnItsWay = loadingItems.has(watchLoadingKey(productUnd, expiration, mode));
    if (!isFollowed && !isOnItsWay) void toggleWatchlistItem(toWatchlistTarget(profile), expiration, mode);
  }

  /** What Enter does in the text field: it adds a month, and takes none away. */
  function activateResult(row: SelectableListRow): void {
    if (row.kind === 'tool') {
      handleSelectTool(row.tool.href);
    } else if (row.kind === 'watch') {
      if (onSelect) handleSelect(row.entry.productUnd, row.entry.expiration);
    } else {
      const { profile, expiration = getDefaultExpiration(profile) } = row;
      if (expiration && onSelect) handleSelect(profile.productUnd, expiration);
      else if (expiration) follow(profile, expiration);
    }
  }

  return {
    mode,
    facet,
    query,
    setQuery,
    setFacet,
    watchlist,
    facetOptions,
    listRows,
    activateResult,
    handleSelect,
    handleSelectTool,
    handleModeChange(next: CatalogMode | OmnisearchMode) {
      setMode(next);
      setFacet('');
    },
  };
}
