import { useCallback, useMemo, useRef } from 'react';
import { getFrontMonthExp } from '@/shared-core/products/product-expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { useMarketBars } from '@/shared-realtime/use-market-bars';
import { useProductProfilesQuery } from '../../products/product-runtime';
import { useCtpTradingState } from '../../trading/provider/hooks';
import { useCtpMarketDataDemand } from '../../trading/quotes/quote-hooks';
import {
  buildWatchlistRows,
  getVisibleWatchlistEntries,
  getWatchlistMarketSymbols,
  resolveWatchlistInstrument,
} from '../model/build-rows';
import { patchWatchlistRowsWithPositionSummary, sumPositionsByProduct } from '../model/position-totals';
import { reconcileWatchlistRows } from '../model/row-identity';
import type { WatchlistRow } from '../model/watchlist-row';
import { resolveWatchlistEntries } from '../watchlist-entry';
import { useUsableInstrumentCatalog } from './use-usable-instrument-catalog';
import { useWatchlistSnapshot } from './use-watchlist-snapshot';

const NO_PROFILES: readonly ProductProfile[] = [];

export const collectResolvedInstrumentIds = (rows: readonly WatchlistRow[]): string[] =>
  rows
    .filter(({ instrumentResolveStatus }) => instrumentResolveStatus === 'resolved')
    .map(({ instrumentId }) => instrumentId.trim())
    .filter(Boolean);

/**
 * The user's list as rows with their contracts, for whoever shows live prices beside them. Their quotes keep coming
 * as long as the caller is on the screen; the owner's id must be unique within the window.
 */
export function useWatchlistMarketRows(ownerId: string) {
  const { data: profiles = NO_PROFILES, isLoading: isLoadingProfiles } = useProductProfilesQuery();
  const { items, ...snapshot } = useWatchlistSnapshot();
  const instrumentCatalog = useUsableInstrumentCatalog();
  const { isReady, instruments } = instrumentCatalog;

  const visibleEntries = useMemo(() => getVisibleWatchlistEntries(items, profiles), [items, profiles]);
  // Of funds as well, as in the panel: one request then serves both, and they never show two previous closes.
  const marketSymbols = useMemo(
    () => getWatchlistMarketSymbols(resolveWatchlistEntries(items, profiles)),
    [items, profiles],
  );
  const { lastBarsBySymbol } = useMarketBars(marketSymbols, { dataviewEnabled: false });

  // To find a contract among 15,000 takes its time; trades and bars must not ask for it again.
  const matches = useMemo(
    () =>
      isReady
        ? visibleEntries.map(({ entry, profile }) => resolveWatchlistInstrument(entry, profile, instruments))
        : null,
    [visibleEntries, isReady, instruments],
  );
  const positions = useCtpTradingState((state) => state.positions);
  const totals = useMemo(
    () => (isReady ? sumPositionsByProduct(positions, instruments, profiles) : null),
    [isReady, positions, instruments, profiles],
  );
  const published = useRef<readonly WatchlistRow[]>(null);
  const rows = useMemo(() => {
    const built = buildWatchlistRows(visibleEntries, lastBarsBySymbol, matches);
    return reconcileWatchlistRows(
      published.current,
      totals ? patchWatchlistRowsWithPositionSummary(built, totals) : built,
    );
  }, [visibleEntries, lastBarsBySymbol, matches, totals]);
  published.current = rows;

  const instrumentIds = useMemo(() => collectResolvedInstrumentIds(rows), [rows]);
  useCtpMarketDataDemand(`watchlist:${ownerId}`, instrumentIds, true);

  const getFrontMonthExpiration = useCallback(
    (productUnd: string) => {
      const profile = profiles.find((candidate) => candidate.productUnd === productUnd);
      return profile ? getFrontMonthExp(profile) : null;
    },
    [profiles],
  );
  return {
    ...snapshot,
    isLoading: snapshot.isLoading || isLoadingProfiles,
    profiles,
    rows,
    instrumentIds,
    instrumentCatalog,
    getFrontMonthExpiration,
  };
}
