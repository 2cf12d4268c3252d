import { hasEnded, type Order } from '@/ctp-trading/records/order';
import { mayShareExchange } from '@/ctp-trading/records/order-route';
import { DEFAULT_HEDGE_FLAG } from '@/ctp-trading/records/position';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { generateSubmissionClientOrderId } from '@/ctp-trading/vocabulary/client-order-id';
import { hasSplitClose } from '@/ctp-trading/vocabulary/split-close';
import { isLiveAmendableOrder } from '../ticket/replaced-order';
import type { OrderNotice } from './order-notice';

/** A refused close order, and the working ones that hold what it wants to close. */
export interface CloseReplaceCandidate {
  readonly newOrder: PlaceOrderInput;
  readonly activeOrders: readonly Order[];
  /** Made once: whoever asks twice still gets one order. */
  readonly intentId: string;
  readonly replacementClientOrderId: string;
  /** To be asked after this one: other lots of the same position. */
  readonly later?: readonly CloseReplaceCandidate[];
}

/** What to ask the user about a refused close order; nothing when no order could give way. */
export function proposeCloseReplace(
  newOrder: PlaceOrderInput,
  orders: readonly Order[],
): CloseReplaceCandidate | undefined {
  const activeOrders = findCloseReplaceCandidates(newOrder, orders);
  if (activeOrders.length === 0) return undefined;
  const [intentId, replacementClientOrderId] = [
    generateSubmissionClientOrderId(),
    generateSubmissionClientOrderId(),
  ];
  return { newOrder, activeOrders, intentId, replacementClientOrderId };
}

/** Their lots are free by now: the order that they held up can go out by itself, once the user has confirmed it anew. */
export const CANCELLED_MEANWHILE = {
  tone: 'info',
  title: '原平仓委托已撤销',
  description: '未发送新委托，请在委托面板中重新确认',
} as const satisfies OrderNotice;

export const wasCancelledMeanwhile = (
  { activeOrders }: CloseReplaceCandidate,
  orders: readonly Order[],
): boolean =>
  activeOrders.some(
    (active) =>
      orders.find(
        (order) =>
          order.orderSysId === active.orderSysId && mayShareExchange(order.exchangeId, active.exchangeId),
      )?.status === 'CANCELED',
  );

/**
 * The orders that could give way to a refused close order. Where today's lots and earlier ones are closed apart, an
 * order for the others holds nothing back and its replacement would close the wrong lots. Other terminals close the
 * earlier ones with the plain offset.
 */
export function findCloseReplaceCandidates(
  newOrder: PlaceOrderInput,
  orders: readonly Order[],
): readonly Order[] {
  const { instrumentId, exchangeId, direction, offset, hedgeFlag = DEFAULT_HEDGE_FLAG } = newOrder;
  return orders
    .filter(
      (order) =>
        order.instrumentId === instrumentId &&
        mayShareExchange(order.exchangeId, exchangeId) &&
        order.direction === direction &&
        order.hedgeFlag === hedgeFlag &&
        order.offset !== 'OPEN' &&
        (!hasSplitClose(exchangeId) || (order.offset === 'CLOSETODAY') === (offset === 'CLOSETODAY')) &&
        !hasEnded(order) &&
        isLiveAmendableOrder(order) &&
        order.orderSysId.trim() !== '',
    )
    .map((order) => ({ ...order }));
}
