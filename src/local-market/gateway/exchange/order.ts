import type { TimeInForce } from '@/ctp-trading/records/conditional-order';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import type { OrderSide } from './book-fill';

export const PRICE_TYPES = ['LIMIT', 'MARKET', 'BEST'] as const;
type PriceType = (typeof PRICE_TYPES)[number];

/** What a trader asks for. */
export interface OrderTerms {
  readonly contractId: string;
  readonly side: OrderSide;
  readonly offset: Offset;
  readonly hedgeFlag: string;
  readonly priceType: PriceType;
  readonly price: number;
  readonly volume: number;
  readonly timeInForce: TimeInForce;
}

/** An order as the exchange has it. */
export interface Order extends OrderTerms {
  /** The exchange's number: each one counts its own orders. */
  readonly sysId: string;
  readonly exchange: string;
  readonly clientOrderId: string;
  /** The login session's own number of the order. */
  readonly orderRef: string;
  readonly frontId: number;
  readonly sessionId: number;
  readonly traded: number;
  readonly status: 'WORKING' | 'FILLED' | 'CANCELED';
  readonly statusMessage: string;
  readonly tradingDay: string;
  readonly insertedAt: number;
  readonly updatedAt: number;
  /** Lots that came to the same price before it. */
  readonly queueAhead: number;
}

export type OrderNumber = Pick<Order, 'sysId' | 'exchange'>;

export const isSameOrder = (one: OrderNumber, other: OrderNumber): boolean =>
  one.sysId === other.sysId && one.exchange === other.exchange;

export const isWorking = ({ status }: Order) => status === 'WORKING';

export const remainingOf = ({ volume, traded }: Order) => volume - traded;

export interface Trade {
  readonly tradeId: string;
  readonly orderSysId: string;
  readonly contractId: string;
  readonly exchange: string;
  readonly side: OrderSide;
  readonly offset: Offset;
  readonly hedgeFlag: string;
  readonly price: number;
  readonly volume: number;
  readonly tradingDay: string;
  readonly time: number;
  readonly commission: number;
  readonly closeProfit: number;
  readonly closeProfitByTrade: number;
  readonly closeTodayVolume: number;
  readonly closeYesterdayVolume: number;
}
