import { readStrategyItems } from '../records/order-items';

/** A leg of a saved trade as the service returns it. */
export interface TradeItem {
  /** M:202509:C:3000 or M:202509 */
  instr?: string | null;
  symbol?: string | null;
  /** Negative for a sold leg. */
  quantity?: number | null;
  /** Opening price per unit. */
  basis?: number | null;
  multiplier?: number | null;
  /** Closing price per unit. */
  close?: number | null;
  enabled?: boolean;
}

/** Times are texts "YYYY-MM-DD HH:mm:ss". */
export interface SavedTrade {
  code: string;
  created?: string | null;
  /** Absent while the trade is open. */
  closedAt?: string | null;
  /** Expiry date of the earliest series. */
  expiration?: string | null;
  /** The strategy's record, or its JSON text. */
  strategy?: unknown;
}

/** The legs that count: a disabled one takes no part in its strategy either. */
export function getTradeItems(trade: Pick<SavedTrade, 'strategy'>): TradeItem[] {
  return readStrategyItems(trade.strategy).filter((item: TradeItem) => item.enabled !== false);
}
