/*
 * Gathers product profiles, filter options, the login state and the watchlist with its actions
 * into the one object that the symbol picker reads.
 */
import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { referenceQueries } from '@/http/reference/reference-queries';
import type { FilterOption } from '@/shared-core/products/filter-options';
import { useAuthStore } from '../../ground/session/auth-store';
import { useProductProfiles } from '../products/product-runtime';
import type { SymbolFilterData } from '../search/use-symbol-filter-model';
import { useWatchlist } from './account-watchlist';

/**
 * A fixed empty list, so that missing options look unchanged from render to render.
 */
const NO_OPTIONS: FilterOption[] = [];

/** The picker's data for whoever is signed in. */
export function useSymbolFilterData(): SymbolFilterData {
  const profiles = useProductProfiles();
  // Undefined until the query has data; the picker then gets empty option lists.
  const filters = useQuery(referenceQueries.filters()).data;
  const isAuthenticated = useAuthStore((state) => state.isAuthenticated);
  const { items, addItem, removeItem } = useWatchlist();
  // Keeps the same object until one of its sources changes.
  return useMemo(
    () => ({
      profiles,
      sectorOptions: filters?.sectorOptions ?? NO_OPTIONS,
      exchangeOptions: filters?.exchangeOptions ?? NO_OPTIONS,
      watchlistItems: items,
      isAuthenticated,
      addWatchlistItem: addItem,
      removeWatchlistItem: removeItem,
    }),
    [profiles, filters, items, isAuthenticated, addItem, removeItem],
  );
}
