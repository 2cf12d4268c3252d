import type { Direction } from '../vocabulary/directions';
import type { Offset } from '../vocabulary/offsets';

/** Names a working order; the exchange's system id counts first. */
export interface CancelOrderInput {
  readonly orderSysId: string;
  readonly orderId?: string;
  readonly clientOrderId?: string;
  readonly instrumentId?: string;
  readonly exchangeId?: string;
  readonly orderRef?: string;
}

export interface RepriceOrderInput {
  readonly cancelInput: CancelOrderInput;
  readonly newPrice: number;
  readonly newVolume?: number;
  /** Counts when `newVolume` is absent. */
  readonly replacementVolume?: number;
  /**
   * What the order had traded when the user settled on the volume, so that nothing that it has got since is bought
   * twice; what the trading client knows at the start when absent.
   */
  readonly tradedVolume?: number;
  readonly allowSamePrice?: boolean;
  /** The user has been told already, where it is so, that the exchange may take no new order now. */
  readonly isClosedMarketTold?: boolean;
  /** Both or neither of the two ids. */
  readonly repriceIntentId?: string;
  readonly replacementClientOrderId?: string;
}

export type RepriceOrderResult =
  | { readonly status: 'submitted'; readonly clientOrderId: string; readonly volume: number }
  | { readonly status: 'cancel-not-sent'; readonly errorMessage?: string }
  | { readonly status: 'cancel-timeout' }
  /** `cancelledVolume`: it was not filled, but has got all that was wanted of the new one. */
  | { readonly status: 'original-filled'; readonly cancelledVolume?: number }
  /** By the user himself, while its price was being changed: nothing new was placed. */
  | { readonly status: 'order-cancelled' }
  | { readonly status: 'replacement-not-sent'; readonly volume: number; readonly errorMessage?: string }
  /** The old order has ended; the new one may or may not have reached the counter. */
  | {
      readonly status: 'replacement-unknown';
      readonly clientOrderId: string;
      readonly volume: number;
      readonly errorMessage: string;
    };

export interface ReplaceCloseOrdersInput {
  /** Exchange system ids of the working close orders to cancel. */
  readonly cancelOrderIds: readonly string[];
  readonly newOrder: {
    readonly instrumentId: string;
    readonly exchangeId: string;
    readonly direction: Direction;
    readonly offset: Offset;
    readonly priceType?: string;
    readonly price: number;
    readonly volume: number;
    readonly timeInForce?: string;
    readonly hedgeFlag?: string;
  };
  readonly replaceIntentId?: string;
  readonly replacementClientOrderId?: string;
}

export interface ReplaceCloseOrdersResult {
  /** "SUBMITTED": the new order stands; "ORIGINAL_FILLED": the old ones traded; all else is not done. */
  readonly phase: string;
  readonly replaceIntentId: string;
  readonly clientOrderId: string;
  readonly accepted: boolean;
  readonly errorCode: string;
  readonly errorMessage: string;
  readonly submitEvidence: string;
  readonly recoveryState: string;
  readonly cancelOrderIds: readonly string[];
  readonly partialCancelSent: boolean;
  readonly cancelRequestsSent: number;
}

/** The order that a refusal is about; codes as the gateway sent them. */
export interface OrderErrorDetail {
  readonly accountId: string;
  readonly brokerId: string;
  readonly investorId: string;
  readonly userId: string;
  readonly clientOrderId: string;
  readonly orderRef: string;
  readonly orderSysId: string;
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly direction: string;
  readonly offset: string;
  readonly hedgeFlag: string;
  readonly price: number;
  readonly volume: number;
  readonly priceType: string;
  readonly timeInForce: string;
  readonly volumeCondition: string;
}
