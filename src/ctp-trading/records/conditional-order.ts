import type { Direction } from '../vocabulary/directions';
import type { Offset } from '../vocabulary/offsets';
import { commitRecord, type MergedList } from './record-commit';
import { fieldsOf, sameFields } from './same-fields';

/** "BUY_STP" buys when the price rises to the trigger, "SELL_STP" sells when it falls to it. */
export type ConditionalOrderSide = 'BUY_STP' | 'SELL_STP';

/** Where the real order of a stop goes. The position that it closes lies on the opposite side. */
export const directionOfStop = (side: ConditionalOrderSide): Direction =>
  side === 'BUY_STP' ? 'LONG' : 'SHORT';

/** The side of a stop whose real order goes there. */
export const stopSideOf = (direction: Direction): ConditionalOrderSide =>
  direction === 'LONG' ? 'BUY_STP' : 'SELL_STP';

/** How the price of the real order follows the market. */
export type PriceMode = 'opponent' | 'queue' | 'last' | 'mid';

const PRICE_MODES: readonly string[] = ['opponent', 'queue', 'last', 'mid'] satisfies PriceMode[];

export function isPriceMode(value: unknown): value is PriceMode {
  return typeof value === 'string' && PRICE_MODES.includes(value);
}

export type TimeInForce = 'GFD' | 'FAK' | 'FOK';

/** A stop order that the gateway holds and watches. */
export interface ConditionalOrder {
  readonly conditionalId: string;
  readonly clientConditionalId: string;
  readonly accountId: string;
  readonly siteId: string;
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly side: ConditionalOrderSide;
  readonly triggerPrice: number;
  readonly limitPrice: number;
  readonly volume: number;
  readonly offset: Offset;
  readonly hedgeFlag: string;
  readonly timeInForce: TimeInForce;
  readonly priceMode?: PriceMode;
  readonly status: string;
  readonly triggeredPrice?: number;
  readonly executionPrice?: number;
  readonly clientOrderId?: string;
  readonly orderSysId?: string;
  readonly volumeTraded?: number;
  readonly statusMsg: string;
  readonly errorCode?: string;
  readonly errorMsg?: string;
  readonly createdAt: string;
  readonly triggeredAt?: string;
  readonly updatedAt: string;
  /** The real order was being sent when the connection broke: its fate is uncertain. */
  readonly recoveryRecheck?: true;
  readonly enabled: boolean;
}

/** Its real order has not been sent yet. */
export const isWaitingStop = ({ status }: Pick<ConditionalOrder, 'status'>): boolean => status === 'WAITING';

/** The link broke while the real order was being sent: nobody knows whether it stands. */
export const needsRecheck = ({
  status,
  recoveryRecheck,
}: Pick<ConditionalOrder, 'status' | 'recoveryRecheck'>): boolean =>
  status === 'RECOVERY_REQUIRED' || recoveryRecheck === true;

/** Its real order was refused: it protects nothing any more. */
export const hasStopFailed = ({
  status,
  errorCode,
  errorMsg,
}: Pick<ConditionalOrder, 'status' | 'errorCode' | 'errorMsg'>): boolean =>
  Boolean(errorCode || errorMsg) || status === 'REJECTED';

export const conditionalOrdersEqual = sameFields<ConditionalOrder>(
  fieldsOf<Omit<ConditionalOrder, 'volumeTraded'>>({
    conditionalId: true,
    clientConditionalId: true,
    accountId: true,
    siteId: true,
    instrumentId: true,
    exchangeId: true,
    side: true,
    triggerPrice: true,
    limitPrice: true,
    volume: true,
    offset: true,
    hedgeFlag: true,
    timeInForce: true,
    priceMode: true,
    status: true,
    triggeredPrice: true,
    executionPrice: true,
    clientOrderId: true,
    orderSysId: true,
    statusMsg: true,
    errorCode: true,
    errorMsg: true,
    createdAt: true,
    triggeredAt: true,
    updatedAt: true,
    recoveryRecheck: true,
    enabled: true,
  }),
);

export function mergeConditionalOrder(
  orders: readonly ConditionalOrder[],
  incoming: ConditionalOrder,
): MergedList<ConditionalOrder> {
  const index = orders.findIndex((stored) => stored.conditionalId === incoming.conditionalId);
  return commitRecord(orders, index, incoming, conditionalOrdersEqual);
}

export function conditionalOrderListsEqual(
  left: readonly ConditionalOrder[],
  right: readonly ConditionalOrder[],
): boolean {
  return (
    left.length === right.length && left.every((order, index) => conditionalOrdersEqual(order, right[index]!))
  );
}
