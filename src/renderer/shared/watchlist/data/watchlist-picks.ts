import type { WatchlistItem } from '@/http/watchlist/watchlist-contract';
import type { NewWatchlistItem } from '@/http/watchlist/watchlist-queries';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { getSymbolId } from '@/shared-core/instruments/product-month';
import { getFrontMonthExp } from '@/shared-core/products/product-expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';

/** What the picker marks: a product that follows its front month lights up that month. */
export function listActiveSymbols(
  items: readonly Pick<WatchlistItem, 'symbol'>[],
  profiles: readonly ProductProfile[],
): ReadonlySet<string> {
  const active = new Set(items.map(({ symbol }) => symbol));
  for (const profile of profiles) {
    const front = active.has(profile.productUnd) && getFrontMonthExp(profile);
    if (front) active.add(getSymbolId(profile.productUnd, front));
  }
  return active;
}

export type WatchlistPick =
  | { readonly kind: 'add'; readonly item: NewWatchlistItem }
  | { readonly kind: 'remove'; readonly symbol: string }
  | { readonly kind: 'no-month' };

/** A pick adds a month or takes it away, whichever the lit chip says. The front month is followed as such. */
export function resolveWatchlistPick(
  items: readonly Pick<WatchlistItem, 'symbol'>[],
  profile: ProductProfile,
  picked: string,
): WatchlistPick {
  const exp = picked.trim();
  if (!exp) return { kind: 'no-month' };
  const { productUnd, productAlias, sector, exchange } = profile;
  const isFront = exp === getFrontMonthExp(profile);
  const fixed = getSymbolId(productUnd, exp);
  const watched = new Set(items.map(({ symbol }) => symbol));
  const wanted = isFront ? productUnd : fixed;
  if (watched.has(wanted)) return { kind: 'remove', symbol: wanted };
  // Watched for itself before it became the front month.
  if (watched.has(fixed)) return { kind: 'remove', symbol: fixed };
  const name = `${productAlias}:${isFront ? '主力' : formatYYMM(exp)}`;
  return { kind: 'add', item: { symbol: wanted, name, sector, exchange } };
}
