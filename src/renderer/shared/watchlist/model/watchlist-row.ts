import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { WatchlistEntry, WatchlistItemLike } from '../watchlist-entry';

export type WatchMode = 'front' | 'fixed';

/** Open lots of a product, its options included. */
export interface PositionSummary {
  readonly longPosition: number;
  readonly shortPosition: number;
}

/** One watched product or month as widget, strip and menus show it. Live prices are no part of it. */
export interface WatchlistRow {
  readonly id: number;
  readonly symbol: string;
  readonly watchMode: WatchMode;
  readonly productUnd: string;
  /** The futures contract of the trading front and its exchange; empty while none is known. */
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly instrumentResolveStatus: 'pending' | 'resolved' | 'missing';
  readonly sector: string;
  readonly productAlias: string;
  /** The month for the eye: 2609. */
  readonly expiration: string;
  /** The month as the product lists it. */
  readonly linkExpiration: string;
  readonly isExpired: boolean;
  /** Of the day's bar, 0 where there is none. */
  readonly price: number;
  readonly preClose: number;
  readonly changePercent: number;
  /** What one tick of the price needs; undefined for a product that nobody knows. */
  readonly priceDecimals: number | undefined;
  readonly positionSummary: PositionSummary | null;
}

interface WatchedItem extends WatchlistItemLike {
  readonly id: number;
  readonly sector: string;
}

/** What is watched, with the product that it belongs to once the catalogue is there. */
export interface VisibleWatchlistEntry<Item extends WatchlistItemLike = WatchedItem> {
  readonly entry: WatchlistEntry<Item>;
  readonly profile: ProductProfile | undefined;
}
