import { toChartYYMM } from '@/shared-core/instruments/expiry';
import { getSymbolId, parseProductExpirationSymbol } from '@/shared-core/instruments/product-month';
import { getFrontMonthExp } from '@/shared-core/products/product-expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';

export interface WatchlistItemLike {
  /** A product (its front month), or product ":" month. */
  symbol: string;
  name: string;
}

/** What a watchlist item stands for now. */
export interface WatchlistEntry<T extends WatchlistItemLike = WatchlistItemLike> {
  item: T;
  productUnd: string;
  expiration: string;
  /** Product ":" month; empty when there is no month to show. */
  resolvedSymbol: string;
  watchMode: 'front' | 'fixed';
}

export function resolveWatchlistEntry<T extends WatchlistItemLike>(
  item: T,
  profiles: ReadonlyMap<string, ProductProfile>,
): WatchlistEntry<T> {
  const { productUnd, expiration: fixedMonth } = parseProductExpirationSymbol(item.symbol);
  const profile = profiles.get(productUnd);
  const expiration = fixedMonth || (profile && getFrontMonthExp(profile)) || '';
  return {
    item,
    productUnd,
    expiration,
    resolvedSymbol: expiration && getSymbolId(productUnd, expiration),
    watchMode: fixedMonth ? 'fixed' : 'front',
  };
}

export function resolveWatchlistEntries<T extends WatchlistItemLike>(
  items: readonly T[],
  profiles: readonly ProductProfile[],
): WatchlistEntry<T>[] {
  const byProduct = new Map(profiles.map((profile) => [profile.productUnd, profile]));
  return items.map((item) => resolveWatchlistEntry(item, byProduct));
}

/** How a page's address names an entry: M2509. */
export function toWatchlistRouteCode(productUnd: string, expiration: string, resolvedSymbol = ''): string {
  const month = expiration || parseProductExpirationSymbol(resolvedSymbol).expiration;
  return productUnd + toChartYYMM(month);
}

export interface AdjacentEntryOptions {
  matchMode?: 'routeCode' | 'productUnd';
}

/** The next or previous entry that leads to another page, around both ends; null when there is none. */
export function pickAdjacentWatchlistEntry<T extends WatchlistItemLike>(
  entries: readonly WatchlistEntry<T>[],
  currentCode: string,
  direction: string,
  { matchMode = 'routeCode' }: AdjacentEntryOptions = {},
): WatchlistEntry<T> | null {
  const codeOf = (entry: WatchlistEntry) =>
    matchMode === 'productUnd'
      ? entry.productUnd
      : toWatchlistRouteCode(entry.productUnd, entry.expiration, entry.resolvedSymbol);
  const byCode = new Map<string, WatchlistEntry<T>>();
  for (const entry of entries) if (!byCode.has(codeOf(entry))) byCode.set(codeOf(entry), entry);

  const codes = [...byCode.keys()];
  let position = codes.indexOf(currentCode);
  if (position < 0 && matchMode === 'routeCode') {
    const current = entries.find((entry) => entry.resolvedSymbol.replace(':', '') === currentCode);
    if (current) position = codes.indexOf(codeOf(current));
  }
  if (codes.length === 0 || (position >= 0 && codes.length === 1)) return null;
  const isNext = direction === 'next';
  const target = position < 0 ? (isNext ? 0 : -1) : (position + (isNext ? 1 : -1)) % codes.length;
  return byCode.get(codes.at(target) ?? '') ?? null;
}
