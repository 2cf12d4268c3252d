/**
 * How a widget takes part in the link of its tab:
 * - bidirectional: sends products and instruments, receives the product;
 * - receive-only: receives the instrument; its own choice stays with it;
 * - receive-product: receives the product, sends instruments that leave the product alone;
 * - emit-product, emit-instrument: send only;
 * - none: has no link switch.
 */
export type InstrumentLinkRole =
  'bidirectional' | 'receive-only' | 'receive-product' | 'emit-product' | 'emit-instrument' | 'none';

export interface InstrumentLinkCapability {
  readonly role: InstrumentLinkRole;
  /** Where a "receive-only" widget keeps the instrument. */
  readonly configKey?: string;
  /** Shows products without a futures contract, too: funds, and any while nobody is logged in to trading. */
  readonly needsNoContract?: boolean;
}

/** A product by its underlying code, and one of the months that its profile lists. */
export interface ProductSelection {
  readonly productUnd: string;
  readonly expiration: string;
}

/** A product comes with its futures contract ("" when there is none), an instrument with its product if known. */
export type InstrumentLinkValue = ProductLinkValue | InstrumentOnlyLinkValue;

export interface ProductLinkValue {
  readonly kind: 'product';
  readonly selection: ProductSelection;
  readonly instrumentId: string;
  /** Nobody is logged in to trading: no product has a contract. */
  readonly isWithoutLogin?: boolean;
}

export interface InstrumentOnlyLinkValue {
  readonly kind: 'instrument';
  readonly instrumentId: string;
  readonly selection?: ProductSelection;
}

export type InstrumentLinkUpdate =
  | {
      readonly source: 'workspace-watchlist-user';
      readonly origin: { readonly kind: 'workspace-watchlist'; readonly symbol: string };
      readonly value: ProductLinkValue;
    }
  | {
      readonly source: 'normal-widget-user' | 'ladder-user';
      readonly origin: { readonly widgetId: string };
      readonly value: InstrumentLinkValue;
    }
  | {
      readonly source: 'workspace-restore';
      readonly origin: { readonly widgetId: string };
      readonly value: ProductLinkValue;
      readonly hasEnded: HasEnded;
    };

/** Whether a contract trades no more. */
export type HasEnded = (instrumentId: string) => boolean;

/** What the linked widgets of one tab follow. */
export interface TabInstrumentLink {
  readonly productSelection: ProductSelection | null;
  readonly effectiveInstrumentId: string;
  readonly originWidgetId: string | null;
  readonly originWatchlistSymbol: string | null;
  readonly updateSource: 'workspace-watchlist-user' | 'normal-widget-user' | 'workspace-restore';
  /** Grows when the user changes product or instrument; receivers then light up for a moment. */
  readonly highlightRevision: number;
}

/** The link as a widget sees it: nothing of the tab's choice unless the widget is linked. */
export interface WidgetInstrumentLink {
  readonly enabled: boolean;
  readonly productSelection: ProductSelection | null;
  readonly effectiveInstrumentId: string;
  readonly originWidgetId: string | null;
  readonly originWatchlistSymbol: string | null;
  readonly updateSource: TabInstrumentLink['updateSource'] | null;
  readonly highlightRevision: number;
  /** What the user chose in this widget. */
  readonly submit: (value: InstrumentLinkValue) => void;
  /** What the widget had saved, offered to a tab that has no choice yet. */
  readonly restore: (value: ProductLinkValue, hasEnded: HasEnded) => void;
}
