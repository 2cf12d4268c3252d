import type { Direction } from '../vocabulary/directions';
import type { Offset } from '../vocabulary/offsets';
import { isWorkingOrderStatus, type OrderStatus } from '../vocabulary/order-status';
import { findRoutedRecord, RoutedIndex, type RouteReaders } from './order-route';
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

/** Orders of other terminals have no id of ours: the broker repeats their reference. */
export const hasOwnId = ({ clientOrderId, orderRef }: Pick<Order, 'clientOrderId' | 'orderRef'>): boolean =>
  clientOrderId !== '' && clientOrderId !== orderRef;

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

/**
 * What has been learnt of an order stays where a report lacks it: without the exchange's number, or as one that nobody
 * has taken yet, it could not be cancelled.
 */
function keepKnown(incoming: Order, stored: Order): Order {
  const clientOrderId = resolvePreservedClientOrderId(stored, incoming);
  const isNumbered = incoming.orderSysId !== '' || stored.orderSysId === '';
  // Counters report an order so before the exchange has answered; that can come late.
  const hasStatus = incoming.status !== 'UNKNOWN' || !isWorkingOrderStatus(stored.status);
  const hasVolume = incoming.volume > 0 || stored.volume === 0;
  if (isNumbered && hasStatus && hasVolume && clientOrderId === incoming.clientOrderId) return incoming;
  const { orderId, orderSysId, orderSysIdRaw } = isNumbered ? incoming : stored;
  const { status, statusMsg } = hasStatus ? incoming : stored;
  const volume = hasVolume ? incoming.volume : stored.volume;
  return { ...incoming, clientOrderId, orderId, orderSysId, orderSysIdRaw, status, statusMsg, volume };
}

export function hasEnded({ orderTerminal, status }: Pick<Order, 'orderTerminal' | 'status'>): boolean {
  return orderTerminal === true || status === 'CANCELED' || status === 'FILLED' || status === 'NOT_ARRIVED';
}

/** One that the broker has not spoken of may stand as well: a cancel can do no harm. */
export const isCancelable = (order: Order): boolean =>
  isWorkingOrderStatus(order.status) || (order.isUnconfirmed === true && !hasEnded(order));

export function mergeOrder(orders: readonly Order[], incoming: Order): MergedList<Order> {
  const index = findRoutedRecord(orders, incoming, ORDER_ROUTE);
  return commitRecord(orders, index, chooseReport(orders[index], incoming), ordersEqual);
}

/** The same for all rows of an answer at once: one by one they would take the square of their number. */
export function mergeOrders(orders: readonly Order[], incoming: readonly Order[]): readonly Order[] {
  const found = new RoutedIndex(orders, ORDER_ROUTE);
  const merged = [...orders];
  let hasNews = false;
  for (const report of incoming) {
    const index = found.find(report);
    const stored = merged[index];
    const order = chooseReport(stored, report);
    if (stored && ordersEqual(stored, order)) continue;
    hasNews = true;
    const place = stored ? index : merged.length;
    merged[place] = order;
    found.note(order, place);
  }
  // The most recently first seen first.
  return hasNews ? merged.slice(orders.length).reverse().concat(merged.slice(0, orders.length)) : orders;
}

function chooseReport(stored: Order | undefined, incoming: Order): Order {
  if (!stored || isOfLaterDay(incoming, stored)) return incoming;
  return isOfLaterDay(stored, incoming) || isOutdated(incoming, stored)
    ? stored
    : keepKnown(incoming, stored);
}
