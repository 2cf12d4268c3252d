import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { TabInstrumentLink } from '../../../ground/desk/tabs/link-types';
import type { WatchlistRow } from './watchlist-row';

/** The row before or after the active one, around both ends, among those that can be chosen. */
export function pickAdjacentWatchlistRow(
  rows: readonly WatchlistRow[],
  profiles: readonly Pick<ProductProfile, 'productUnd'>[],
  activeSymbol: string | null,
  direction: 'prev' | 'next',
): WatchlistRow | null {
  const known = new Set(profiles.map(({ productUnd }) => productUnd));
  const selectable = rows.filter(
    (row) => !row.isExpired && row.linkExpiration !== '' && known.has(row.productUnd),
  );
  const current = selectable.findIndex(({ symbol }) => symbol === activeSymbol);
  const isNext = direction === 'next';
  const target = current < 0 ? (isNext ? 0 : -1) : (current + (isNext ? 1 : -1)) % selectable.length;
  const picked = selectable.at(target);
  return picked && picked.symbol !== activeSymbol ? picked : null;
}

type FollowedLink = Pick<TabInstrumentLink, 'productSelection' | 'originWatchlistSymbol'>;

/** The rows with the product and month that the widgets of the tab follow. */
export function findFollowedRows(rows: readonly WatchlistRow[], link: FollowedLink | undefined) {
  const selection = link?.productSelection;
  if (!selection) return [];
  const matching = rows.filter(
    (row) => row.productUnd === selection.productUnd && row.linkExpiration === selection.expiration,
  );
  // A product's main month and the same month watched for itself are two rows: the one that was chosen counts.
  const chosen = matching.find(({ symbol }) => symbol === link.originWatchlistSymbol);
  return chosen ? [chosen] : matching;
}

export const resolveActiveWatchlistSymbol = (
  rows: readonly WatchlistRow[],
  link: FollowedLink | undefined,
): string | null => findFollowedRows(rows, link)[0]?.symbol ?? null;
