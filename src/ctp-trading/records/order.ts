import type { Direction } from '../vocabulary/directions';
import type { Offset } from '../vocabulary/offsets';
import { isWorkingOrderStatus, type OrderStatus } from '../vocabulary/order-status';
import { findRoutedRecord, type RouteReaders } from './order-route';
import { commitRecord, type MergedList, type RecordCommit } from './record-commit';
import { sameFields } from './same-fields';

export interface Order {
  /** The exchange's system id when known, else the route. */
  readonly orderId: string;
  readonly orderSysId: string;
  /** The system id with the blanks the exchange put before it: cancels must send it back so. */
  readonly orderSysIdRaw: string;
  readonly clientOrderId: string;
  readonly orderRef: string;
  readonly frontId: number;
  readonly sessionId: number;
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly direction: Direction;
  readonly offset: Offset;
  readonly priceType: 'LIMIT';
  readonly price: number;
  readonly volume: number;
  readonly volumeTraded: number;
  readonly hedgeFlag: string;
  readonly orderSubmitStatus?: string;
  readonly orderLifecycle?: string;
  readonly tradingDay?: string;
  readonly queryGeneration?: number;
  readonly orderTerminal?: boolean;
  readonly status: OrderStatus;
  readonly statusMsg: string;
  readonly orderTime: string;
  readonly orderDate: string;
  readonly updateTime: string;
  /** The terminal's own row: the order went out, and the broker has not spoken of it. */
  readonly isUnconfirmed?: true;
}

export type OrderCommit = RecordCommit<Order>;

/** The gateway's bookkeeping (submission status, lifecycle, trading day, query generation) is no change. */
export const ordersEqual = sameFields<Order>([
  'orderId',
  'orderSysId',
  'orderSysIdRaw',
  'clientOrderId',
  'orderRef',
  'frontId',
  'sessionId',
  'instrumentId',
  'exchangeId',
  'direction',
  'offset',
  'priceType',
  'price',
  'volume',
  'volumeTraded',
  'hedgeFlag',
  'orderTerminal',
  'status',
  'statusMsg',
  'orderTime',
  'orderDate',
  'updateTime',
]);

const ORDER_ROUTE: RouteReaders<Order> = {
  sysId: (order) => order.orderSysId,
  reference: (order) => order.orderRef || order.clientOrderId,
};

/** Reports that only repeat the order reference must not cost an order the id we gave it. */
export function resolvePreservedClientOrderId(
  existing: Pick<Order, 'clientOrderId'>,
  incoming: Pick<Order, 'clientOrderId' | 'orderRef'>,
): string {
  if (!existing.clientOrderId) return incoming.clientOrderId;
  if (!incoming.clientOrderId) return existing.clientOrderId;
  const repeatsReference = incoming.clientOrderId === incoming.orderRef;
  return repeatsReference ? existing.clientOrderId : incoming.clientOrderId;
}

/** Numbers begin anew every day, and a counter may still list the orders of the day before. */
const isOfLaterDay = ({ tradingDay: day }: Order, { tradingDay: other }: Order): boolean =>
  Boolean(day && other && day > other);

/**
 * Rows of a query can come after news that were sent later. Within a trading day a finished order stays finished, and
 * what it has traded never gets less.
 */
function isOutdated(incoming: Order, stored: Order): boolean {
  if (incoming.volumeTraded < stored.volumeTraded) return true;
  const isFromBeforeItsNumber =
    !incoming.orderSysId && stored.orderSysId !== '' && incoming.volumeTraded === stored.volumeTraded;
  return !hasEnded(incoming) && (hasEnded(stored) || isFromBeforeItsNumber);
}

/** What has been learnt of an order's ids stays: without the exchange's number, nobody could cancel it. */
function keepIds(incoming: Order, stored: Order): Order {
  const clientOrderId = resolvePreservedClientOrderId(stored, incoming);
  const isNumbered = incoming.orderSysId !== '' || stored.orderSysId === '';
  if (isNumbered && clientOrderId === incoming.clientOrderId) return incoming;
  const { orderId, orderSysId, orderSysIdRaw } = isNumbered ? incoming : stored;
  return { ...incoming, clientOrderId, orderId, orderSysId, orderSysIdRaw };
}

export function hasEnded({ orderTerminal, status }: Pick<Order, 'orderTerminal' | 'status'>): boolean {
  return orderTerminal === true || status === 'CANCELED' || status === 'FILLED' || status === 'NOT_ARRIVED';
}

/** One that the broker has not spoken of may stand as well: a cancel can do no harm. */
export const isCancelable = (order: Order): boolean =>
  isWorkingOrderStatus(order.status) || (order.isUnconfirmed === true && !hasEnded(order));

export function mergeOrder(orders: readonly Order[], incoming: Order): MergedList<Order> {
  const index = findRoutedRecord(orders, incoming, ORDER_ROUTE);
  const stored = orders[index];
  if (!stored || isOfLaterDay(incoming, stored)) return commitRecord(orders, index, incoming, ordersEqual);
  const isOld = isOfLaterDay(stored, incoming) || isOutdated(incoming, stored);
  return commitRecord(orders, index, isOld ? stored : keepIds(incoming, stored), ordersEqual);
}
