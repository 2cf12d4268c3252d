import type { ConditionalOrderSide, PriceMode, TimeInForce } from '@/ctp-trading/records/conditional-order';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import { roundPriceToTick } from '@/shared-core/format/prices';
import type { Quote } from '../contracts/quote';

/** What the client wants to be done once the price gets there. */
export interface ConditionalTerms {
  readonly contractId: string;
  readonly exchange: string;
  readonly side: ConditionalOrderSide;
  readonly triggerPrice: number;
  /** The real order follows the market this way, or has the limit price. */
  readonly priceMode?: PriceMode;
  readonly limitPrice?: number;
  readonly volume: number;
  readonly offset: Offset;
  readonly hedgeFlag: string;
  readonly timeInForce: TimeInForce;
}

/** A stop order that the broker's front does not know: the gateway watches the price for it. */
export interface ConditionalOrder extends ConditionalTerms {
  readonly id: string;
  readonly clientId: string;
  readonly isEnabled: boolean;
  /** Uncertain: it was triggered while nobody could say whether the real order got through. */
  readonly status: 'WAITING' | 'TRIGGERED' | 'REJECTED' | 'CANCELED' | 'RECOVERY_REQUIRED';
  readonly createdAt: number;
  readonly updatedAt: number;
  readonly triggeredAt?: number;
  readonly triggeredPrice?: number;
  /** The real order. */
  readonly clientOrderId?: string;
  readonly orderSysId?: string;
  readonly errorCode?: string;
  readonly errorMessage?: string;
}

export const isWaiting = ({ status }: ConditionalOrder) => status === 'WAITING';

export const isTriggeredAt = ({ side, triggerPrice }: ConditionalTerms, price: number) =>
  side === 'BUY_STP' ? price >= triggerPrice : price <= triggerPrice;

/** The price of an order that follows the market: the last one where nobody stands on the side that it looks to. */
export function marketPriceOf(
  side: ConditionalOrderSide,
  mode: PriceMode,
  { last, bids, asks }: Pick<Quote, 'last' | 'bids' | 'asks'>,
  tick: number,
): number {
  const [bid, ask] = [bids[0]?.price ?? last, asks[0]?.price ?? last];
  const isBuy = side === 'BUY_STP';
  const prices: Readonly<Record<PriceMode, number>> = {
    opponent: isBuy ? ask : bid,
    queue: isBuy ? bid : ask,
    mid: roundPriceToTick((bid + ask) / 2, tick),
    last,
  };
  return prices[mode];
}
