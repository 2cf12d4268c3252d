import type { TradeRecord } from '@/http/trades/trades-contract';
import type { SaveTradeSpec } from '@/strategy-core/records/order-items';

/** What was sent to be saved, or was about to be. */
export interface SaveSubmission {
  readonly id: string;
  readonly userId: number;
  readonly contextKey: string | undefined;
  readonly name: string;
  readonly spec: SaveTradeSpec;
  readonly startedAt: string;
}

/** How a submission ended. Of an unknown one nobody can tell whether it was saved. */
export type SaveReceipt = { readonly submission: SaveSubmission } & (
  | { readonly status: 'saved'; readonly trade: TradeRecord }
  | { readonly status: 'not-submitted' | 'failed' | 'unknown'; readonly error: string }
);

/** "clamp" keeps lots whole and within bounds; "preserve" keeps what was typed and checks it on saving. */
export type QuantityEditMode = 'clamp' | 'preserve';

/** What a page may add to the saving of a strategy. */
export interface SaveBehavior {
  /** A dialog belongs to it, and closes when it changes. */
  contextKey?: string;
  quantityEditMode?: QuantityEditMode;
  tradeDescription?: string;
  tradeGroup?: string;
  showSuccessDialog?: boolean;
  /** Awaited before anything is sent; a failure keeps it from being sent. */
  onBeforeSave?: (spec: SaveTradeSpec, name: string, submission: SaveSubmission) => unknown;
  onSaveSettled?: (receipt: SaveReceipt) => unknown;
  onSaved?: (trade: TradeRecord) => unknown;
  onCopyTradeLink?: (code: string) => void;
  onViewSavedTrades?: () => void;
}
