import type { PriceMode } from '@/ctp-trading/records/conditional-order';
import type { Positions } from '@/ctp-trading/records/position';
import type { CancelOrderInput } from '@/ctp-trading/requests/change-order';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import type { OptionLeg, OrderSide } from '@/strategy-core/legs/leg-types';

/** What a ticket lets the user see and change. */
export interface TicketCapabilities {
  readonly editQuantity: boolean;
  readonly editOffset: boolean;
  readonly editHedgeFlag: boolean;
  readonly editTimeInForce: boolean;
  readonly editLegPrice: boolean;
  readonly editLegRatioQuantity: boolean;
  readonly removeLegs: boolean;
  readonly showAccount: boolean;
  readonly showNetLimitPrice: boolean;
  readonly showPriceType: boolean;
}

/** What an order inherits from the operation that it belongs to, such as a lock. */
export type SubmissionContext = Pick<
  PlaceOrderInput,
  | 'operation'
  | 'protectedPositionSide'
  | 'lockPlanId'
  | 'longPositionRevision'
  | 'shortPositionRevision'
  | 'loginGeneration'
>;

export interface TicketLeg {
  readonly id: string;
  readonly kind: 'single' | 'underlying' | 'option';
  /** The leg on the chain that this one was made from. */
  readonly sourceLegId?: string;
  readonly side: OrderSide;
  readonly instrumentId: string;
  readonly exchangeId?: string;
  readonly label: string;
  readonly description?: string;
  readonly expirationLabel?: string;
  readonly optionType?: OptionLeg['optionType'];
  readonly strike?: number;
  readonly price: number;
  readonly priceStep?: number;
  /** Its price was settled before: the market does not touch it again. */
  readonly isPriced?: boolean;
  /** Lots of this leg in one unit of the order. */
  readonly ratioQuantity: number;
  readonly productClass?: string;
  readonly theoreticalGreeks?: Pick<OptionLeg, 'delta' | 'gamma' | 'vega' | 'theta'>;
  readonly forward?: number;
  readonly underlyingInstrumentId?: string;
  readonly volumeMultiple?: number;
  /** The side of the book that this leg trades against. */
  readonly priceColumnKey: 'ask' | 'bid';
}

export type TicketSource = 'kline' | 'ladder' | 'watchlist' | 'widget-shortcut' | 'orders';

/** What a strategy's ticket shows of it. */
export type TicketTab = 'order' | 'analysis';

/** An order that the user is about to confirm. A draft is never changed: each change makes a new one. */
export interface OrderTicketDraft {
  readonly id: string;
  readonly mode: 'single' | 'strategy';
  readonly title: string;
  readonly tab?: TicketTab;
  readonly analyticsSource?: TicketSource;
  readonly accountName?: string;
  readonly instrumentName?: string;
  readonly quantity: number;
  readonly quantityPolicy: 'editable' | 'fixed';
  /** How things stood when the user opened the ticket on his desk: he goes by that while it stands open. */
  readonly opened?: { readonly positions: Positions; readonly quantity: number };
  /** An upper bound for the quantity. */
  readonly maxQuantity?: number;
  readonly offset?: PlaceOrderInput['offset'];
  readonly openCloseMode?: PlaceOrderInput['openCloseMode'];
  /** Only closes positions; no margin is needed for it. */
  readonly closeOnlyOffsets?: boolean;
  readonly hedgeFlag?: string;
  readonly timeInForce?: string;
  readonly priceType?: string;
  /** The way in which the price of a single ticket follows the market. */
  readonly priceMode?: PriceMode;
  readonly showPriceModes?: boolean;
  readonly submissionContext?: SubmissionContext;
  readonly legs: readonly TicketLeg[];
  readonly capabilities: TicketCapabilities;
  readonly strategyTitle?: { readonly productAlias: string; readonly strategyLabel: string };
  readonly subtitle?: string;
  /** The working order that this one replaces. */
  readonly replaceCancelInput?: CancelOrderInput;
  /** What that order had traded when the quantity was last settled; the quantity falls by what it gets later. */
  readonly replacedTradedVolume?: number;
  /** Made once for a ticket: a repeated try can never report the replacement twice. */
  readonly replaceIntent?: {
    readonly repriceIntentId: string;
    readonly replacementClientOrderId: string;
  };
}

const NOTHING: TicketCapabilities = {
  editQuantity: false,
  editOffset: false,
  editHedgeFlag: false,
  editTimeInForce: false,
  editLegPrice: false,
  editLegRatioQuantity: false,
  removeLegs: false,
  showAccount: false,
  showNetLimitPrice: false,
  showPriceType: false,
};

export const SINGLE_TICKET_CAPABILITIES: TicketCapabilities = {
  ...NOTHING,
  editQuantity: true,
  editOffset: true,
  editHedgeFlag: true,
  editTimeInForce: true,
  editLegPrice: true,
  showAccount: true,
  showPriceType: true,
};

/** The replacement takes all else over from the order. */
export const AMEND_TICKET_CAPABILITIES: TicketCapabilities = {
  ...NOTHING,
  editQuantity: true,
  editLegPrice: true,
  showAccount: true,
};

export const STRATEGY_TICKET_CAPABILITIES: TicketCapabilities = {
  ...NOTHING,
  editQuantity: true,
  editTimeInForce: true,
  editLegPrice: true,
  editLegRatioQuantity: true,
};

/** The whole part of a volume or ratio, and at least 1. */
export const positiveInteger = (value: number): number =>
  Number.isFinite(value) ? Math.max(1, Math.trunc(value)) : 1;

export const priceColumnOf = (side: OrderSide): TicketLeg['priceColumnKey'] =>
  side === 'buy' ? 'ask' : 'bid';
