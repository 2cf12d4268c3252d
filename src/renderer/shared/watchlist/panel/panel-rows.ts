/*
 * Turns watchlist items into the flat rows that the panel draws. Each item is matched with its
 * resolved entry and then with its product's profile, from which come the months, the decimals and
 * the overseas mark. indexProfiles builds the lookup for this, and hasNoData decides whether a row
 * is usable.
 */
import type { WatchlistItem } from '@/http/watchlist/watchlist-contract';
import { getTickPrecision } from '@/shared-core/format/prices';
import type { AvailableExpiration, ProductProfile } from '@/shared-core/products/product-profile';
import { isListedMonth } from '../model/build-rows';
import type { WatchMode } from '../model/watchlist-row';
import { resolveWatchlistEntry, type WatchlistEntry } from '../watchlist-entry';

export type PanelItem = Pick<WatchlistItem, 'id' | 'symbol' | 'name'>;

/** A line of the panel's table. */
export interface PanelRow {
  readonly item: PanelItem;
  readonly productUnd: string;
  readonly resolvedExpiration: string;
  readonly resolvedSymbol: string;
  readonly watchMode: WatchMode;
  /**
   * Also true when the product is unknown, not just when the month has passed.
   */
  readonly isExpired: boolean;
  readonly isOverseas: boolean;
  readonly availableExpirations: readonly AvailableExpiration[];
  readonly priceDecimals: number | undefined;
}

/**
 * Shared by all rows without a profile, so their month list keeps its identity between builds.
 */
const NO_EXPIRATIONS: readonly AvailableExpiration[] = [];

/**
 * If two profiles had the same productUnd, the later one would win.
 */
export const indexProfiles = (profiles: readonly ProductProfile[]): ReadonlyMap<string, ProductProfile> =>
  new Map(profiles.map((profile) => [profile.productUnd, profile]));

/** Nothing can be shown or opened of it: its month is gone, or its product unknown. */
export const hasNoData = (
  { resolvedSymbol, expiration }: Pick<WatchlistEntry, 'resolvedSymbol' | 'expiration'>,
  profile: ProductProfile | undefined,
): boolean => !resolvedSymbol || !isListedMonth(profile, expiration);

export function buildPanelRows(
  items: readonly PanelItem[],
  resolvedEntries: readonly WatchlistEntry<PanelItem>[],
  profiles: ReadonlyMap<string, ProductProfile>,
): PanelRow[] {
  // Matched by id, so the entries may stand in another order than the items.
  const entries = new Map(resolvedEntries.map((entry) => [entry.item.id, entry]));
  return items.map((item) => {
    // An item whose id has no entry is resolved on the spot, so every item gives one row, in the
    // order of items.
    const entry = entries.get(item.id) ?? resolveWatchlistEntry(item, profiles);
    const profile = profiles.get(entry.productUnd);
    return {
      item,
      productUnd: entry.productUnd,
      resolvedExpiration: entry.expiration,
      resolvedSymbol: entry.resolvedSymbol,
      watchMode: entry.watchMode,
      isExpired: hasNoData(entry, profile),
      isOverseas: profile?.isOverseas ?? false,
      availableExpirations: profile?.availableExpirations ?? NO_EXPIRATIONS,
      priceDecimals: getTickPrecision(profile?.underlyingMinimumPriceMove),
    };
  });
}
