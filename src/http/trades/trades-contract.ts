import type { PriceMap } from '@/strategy-core/trades/trade-metrics';
import type { SavedTrade } from '@/strategy-core/trades/trade-types';

/** Strategies that users keep, and what they are worth. */
export const TRADE_PATHS = {
  byCode: 'trade/get-by-code',
  saved: 'trade/saved',
  save: 'trade/save',
  updateName: 'trade/update-name',
  confirmClose: 'trade/confirm-close',
  delete: 'trade/delete',
  deleteBatch: 'trade/delete-batch',
  currentBatch: 'current-batch',
  expired: 'expired/:code',
  expiredBatch: 'expired-batch',
} as const;

/** A saved trade as its user has named it. */
export interface TradeRecord extends SavedTrade {
  name: string;
  description?: string | null;
  /** The template that it was built from. */
  definitionId?: number | null;
  isPublic?: boolean;
  currentPrices?: PriceMap | null;
}

/** Answer to `saved`; `byCode` answers with the bare list. */
export interface SavedTradesReply {
  strategies: TradeRecord[];
}

export interface LegPriceRecord {
  last: number;
  /** None or 0 where nobody sells or buys. */
  mask: number | null;
  mbid: number | null;
  fwd: number;
  delta: number;
  gamma: number;
  vega: number;
  theta: number;
}

/** By the leg's symbol. */
export type LegPrices = Readonly<Record<string, LegPriceRecord>>;
export type ExpiredLegPrices = Readonly<Record<string, number>>;

/** By the trade's code. */
export type CurrentPricesReply = Readonly<Record<string, LegPrices>>;
export type ExpiredPricesReply = Readonly<Record<string, ExpiredLegPrices>>;
