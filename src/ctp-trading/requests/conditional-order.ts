import type { ConditionalOrderSide, PriceMode, TimeInForce } from '../records/conditional-order';
import type { Offset } from '../vocabulary/offsets';

export interface ConditionalOrderInput {
  /** Made when absent. */
  readonly clientConditionalId?: string;
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly side: ConditionalOrderSide;
  readonly triggerPrice: number;
  /** The real order follows the market this way, or has the limit price. */
  readonly priceMode?: PriceMode;
  readonly limitPrice?: number;
  readonly volume: number;
  readonly offset: Offset;
  readonly hedgeFlag?: string;
  readonly timeInForce: TimeInForce;
}

export interface ConditionalOrderChange extends ConditionalOrderInput {
  readonly conditionalId: string;
}

export interface ConditionalOrderRef {
  readonly conditionalId: string;
}

export interface ConditionalOrderSwitch extends ConditionalOrderRef {
  readonly enabled: boolean;
}
