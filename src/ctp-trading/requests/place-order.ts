import type { Direction } from '../vocabulary/directions';
import type { Offset } from '../vocabulary/offsets';

export interface PlaceOrderInput {
  /** Made when absent. */
  readonly clientOrderId?: string;
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly direction: Direction;
  /** The strategy that is sent in several orders; the terminal's own affair. */
  readonly batchId?: string;
  /** Left to the gateway when `openCloseMode` is given. */
  readonly offset?: Offset;
  /** "LIMIT" when absent. */
  readonly priceType?: string;
  readonly price: number;
  readonly volume: number;
  readonly timeInForce?: string;
  readonly hedgeFlag?: string;
  readonly submissionSource?: 'MANUAL' | 'REVERSE' | 'REPRICE';
  /** The intent that owns the order: a reversal or a change of price. */
  readonly submissionOwnerId?: string;
  readonly rendererPrecheck?: 'PASSED' | 'NOT_PROVIDED';
  readonly openCloseMode?: 'AUTO_TODAY_FIRST' | 'AUTO_YESTERDAY_FIRST';
  /** The ticket that an automatic open/close order belongs to. */
  readonly parentIntentId?: string;
  readonly operation?: 'LOCK';
  readonly protectedPositionSide?: Direction;
  readonly lockPlanId?: string;
  readonly longPositionRevision?: number;
  readonly shortPositionRevision?: number;
  readonly loginGeneration?: number;
}

/** How an order request ended, as far as is known. */
export interface OrderSubmissionResult {
  readonly success: boolean;
  readonly clientOrderId: string;
  readonly accepted?: boolean;
  readonly errorCode: string;
  readonly errorMessage: string;
  readonly errorSource: string;
  readonly replayed: boolean;
  /** "UNKNOWN" when the order may or may not have reached the counter. */
  readonly recoveryState: string;
  readonly tradingDay?: string;
  readonly submitEvidence?: string;
  readonly activityLifecycle?: string;
  readonly submissionPersistence?: string;
  readonly cancelIntentId?: string;
  readonly cancelErrorCode?: string;
}

/** Whether an order request waits for the gateway's acknowledgement. */
export type OrderSubmissionMode = 'ack-wait' | 'fire-and-forget';

/** The order may or may not have reached the counter: never to be read as refused. */
export const ORDER_SUBMISSION_UNKNOWN = 'ORDER_SUBMISSION_UNKNOWN';
export const ORDER_CANCEL_UNKNOWN = 'ORDER_CANCEL_UNKNOWN';
