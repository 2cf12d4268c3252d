import type { FeedbackNotification, SoundCue } from '@/bridge';
import { formatVolume } from '@/ctp-trading/orders/exec-order-description';
import { formatOrderErrorDirection } from '@/ctp-trading/orders/order-error-text';
import { formatContractPrice } from '@/ctp-trading/orders/price-tick';
import type { Instrument } from '@/ctp-trading/records/catalog';
import type { Order, OrderCommit } from '@/ctp-trading/records/order';
import type { Trade } from '@/ctp-trading/records/trade';
import type { OrderErrorDetail } from '@/ctp-trading/requests/change-order';
import { ORDER_CANCEL_UNKNOWN, ORDER_SUBMISSION_UNKNOWN } from '@/ctp-trading/requests/place-order';
import { formatDirection } from '@/ctp-trading/vocabulary/directions';
import {
  isExecOrderInsertError,
  isOrderInsertContext,
  orderErrorStatusMessage,
} from '@/ctp-trading/vocabulary/order-error-contexts';
import { isOrderRejectedStatusMessage, type OrderStatus } from '@/ctp-trading/vocabulary/order-status';
import { firstLines } from '@/shared-core/format/first-lines';
import type { OrderFailure } from '../events/trading-event-emitter';
import { formatExecOrderErrorDescription, formatOrderErrorDescription } from './order-error-description';

export interface OrderUserFeedback {
  readonly sound: SoundCue;
  readonly isSuccessfulCancellation: boolean;
}

const STATUS_SOUNDS: Readonly<Partial<Record<OrderStatus, SoundCue>>> = {
  SUBMITTED: 'orderSubmitted',
  PART_FILLED: 'orderPartiallyFilled',
  FILLED: 'orderFilled',
  CANCELED: 'orderCanceled',
};

/** What the user hears of an order whose status has changed; a refusal is told as an error instead. */
export function getOrderUserFeedback(commit: OrderCommit): OrderUserFeedback | undefined {
  const { changed, previous, current } = commit;
  const sound = STATUS_SOUNDS[current.status];
  if (!changed || !sound || previous?.status === current.status) return undefined;
  const isCanceled = current.status === 'CANCELED';
  if (isCanceled && !isSuccessfulCancellation(current)) return undefined;
  return { sound, isSuccessfulCancellation: isCanceled };
}

export function isSuccessfulCancellation(order: Pick<Order, 'status' | 'statusMsg'>): boolean {
  return order.status === 'CANCELED' && !isOrderRejectedStatusMessage(order.statusMsg);
}

/** A position may have lost its protection while nobody looks. */
export const URGENT_NOTICE = {
  type: 'notification',
  tone: 'error',
  stays: 'until-closed',
  suppressOnLoginRoute: true,
  sound: 'newAlertNotification',
} as const;

/** The old order has ended, and the new one is still to come. */
export function amendmentNotification({ instrumentId, direction }: Order): FeedbackNotification {
  const description = `${instrumentId} ${formatDirection(direction)}：原委托已撤，新委托有结果前请勿重复平仓`;
  return {
    type: 'notification',
    title: '改单中',
    description,
    // In the notice that tells of the new order next: one of its own would stand on beside it.
    news: [description],
    tone: 'info',
    suppressOnLoginRoute: true,
  };
}

/** Asks about orders that were to be cancelled when nothing could be sent. */
export function leftOrdersNotification(orders: readonly Order[]): FeedbackNotification {
  return {
    ...URGENT_NOTICE,
    tone: 'warning',
    title: '全部撤单尚未执行',
    description: `全部撤单时交易连接已断开，当时的委托仍有 ${orders.length} 笔在挂单`,
    action: { label: `撤单 ${orders.length} 笔`, commands: orders.map(cancelCommand) },
  };
}

export const cancelCommand = ({ orderSysId, exchangeId, instrumentId, clientOrderId, orderRef }: Order) =>
  ({
    type: 'cancel-order',
    input: { orderSysId, exchangeId, instrumentId, clientOrderId, orderRef },
  }) as const;

/** A cancel has failed, and goes out again by itself. */
export function repeatedCancelNotification(
  message: string,
  { orderDetail }: OrderFailure,
): FeedbackNotification {
  const { instrumentId = '', orderSysId = '' } = orderDetail ?? {};
  return {
    type: 'notification',
    title: '撤单未完成',
    description: [instrumentId, `报单编号 ${orderSysId.trim()}`, message].filter(Boolean).join('，'),
    tone: 'warning',
    suppressOnLoginRoute: true,
  };
}

/** Lots of an order that have been filled or cancelled, in the user's words. */
export interface OrderNews {
  readonly order: string;
  readonly volume: number;
  /** Only of a fill. */
  readonly price?: string;
  /** Two may read alike, and both are told. */
  readonly key: string;
}

const orderOf = ({ instrumentId, direction }: Pick<Order, 'instrumentId' | 'direction'>) =>
  `${instrumentId} ${formatDirection(direction)}`;

export const describeFill = (trade: Trade, instruments: readonly Instrument[] = []): OrderNews => ({
  order: orderOf(trade),
  volume: trade.volume,
  price: formatContractPrice(trade.price, trade.instrumentId, instruments),
  key: trade.tradeKey,
});

export const describeCancellation = (order: Order): OrderNews => ({
  order: orderOf(order),
  // What has traded before is held: whoever orders the named lots again shall not have them twice.
  volume: order.volume - order.volumeTraded,
  key: `${order.exchangeId}|${order.orderId}`,
});

export const GOOD_NEWS = {
  fill: { title: '委托已成交' },
  stopFill: { title: '条件单已成交' },
  cancellation: { title: '撤单成功', sound: 'orderCanceled' },
} as const;

/** More would cover the screen, as when many positions are closed at once. */
const SHOWN_LINES = 8;

/** Lots of one contract at one price are added up. */
export function goodNewsNotification(
  kind: keyof typeof GOOD_NEWS,
  news: readonly OrderNews[],
): FeedbackNotification {
  const sums = new Map<string, OrderNews>();
  for (const each of news) {
    const key = `${each.order} ${each.price}`;
    sums.set(key, { ...each, volume: each.volume + (sums.get(key)?.volume ?? 0) });
  }
  const lines = [...sums.values()].map(
    ({ order, volume, price }) => `${order} ${volume}手${price === undefined ? '' : ` @ ${price}`}`,
  );
  return {
    type: 'notification',
    ...GOOD_NEWS[kind],
    description: firstLines(lines, SHOWN_LINES).join('\n'),
    // With its stop a position loses its protection: that has a notice of its own.
    ...(kind !== 'stopFill' && { news: lines }),
    multiline: true,
    tone: 'success',
    dedupKey: news.map(({ key }) => key).join(),
    suppressOnLoginRoute: true,
  };
}

export function errorNotification(title: string, message: string): FeedbackNotification {
  return {
    type: 'notification',
    title,
    description: message,
    tone: 'error',
    dedupKey: message || title,
    suppressOnLoginRoute: true,
  };
}

export function orderErrorNotification(
  payload: OrderFailure,
  fallbackAccountId: string,
  instruments: readonly Instrument[] = [],
): FeedbackNotification {
  const isExecOrder = payload.execOrderDetail !== undefined || payload.context.includes('ExecOrder');
  const { context, errorCode, orderDetail } = payload;
  const isRefused =
    (isOrderInsertContext(context) || context === 'OrderRejected') && errorCode !== ORDER_SUBMISSION_UNKNOWN;
  const description = isExecOrder
    ? formatExecOrderErrorDescription(payload)
    : formatOrderErrorDescription(payload, fallbackAccountId, instruments);
  return {
    type: 'notification',
    title: orderErrorToastTitle(payload),
    description,
    tone: 'error',
    // Two orders may read alike, and both are told.
    dedupKey: (isRefused && orderDetail?.clientOrderId) || description,
    multiline: true,
    // The order may be in no list, and a strategy lack a leg.
    ...(payload.errorCode === ORDER_SUBMISSION_UNKNOWN && { stays: true }),
    ...(isRefused && orderDetail?.clientOrderId && { refusedOrderId: orderDetail.clientOrderId }),
    ...(isRefused && orderDetail && { refusal: describeRefusal(orderDetail, payload.message) }),
    presentation: isExecOrder && !isExecOrderInsertError(payload.context) ? 'dialog' : 'toast',
    suppressOnLoginRoute: true,
    sound: payload.context === 'OrderRejected' ? 'orderRejected' : 'newAlertNotification',
  };
}

/** Each exchange puts its name before the same words: "已撤单报单被拒绝SHFE:资金不足". */
const REFUSED_BY = /^已撤单报单被拒绝[A-Z]+:/;

const describeRefusal = ({ instrumentId, direction, volume }: OrderErrorDetail, message: string) => ({
  order: `${instrumentId} ${formatOrderErrorDirection(direction)} ${formatVolume(volume)}手`,
  reason: orderErrorStatusMessage(message).replace(REFUSED_BY, ''),
});

export function orderErrorToastTitle({ context, errorCode, execOrderDetail }: OrderFailure): string {
  const exercise = execOrderDetail?.actionType === 'ABANDON' ? '弃权' : '行权';
  // Nobody knows that they have failed.
  if (errorCode === ORDER_SUBMISSION_UNKNOWN) return '委托状态未知';
  if (errorCode === ORDER_CANCEL_UNKNOWN) return '撤单状态未知';
  switch (context) {
    case 'ExecOrderAction':
    case 'ErrRtnExecOrderAction':
      return `${exercise}撤单失败`;
    case 'ExecOrderInsert':
    case 'ErrRtnExecOrderInsert':
      return `${exercise}下单失败`;
    case 'OrderAction':
    case 'ErrRtnOrderAction':
      return '撤单失败';
    default:
      return '下单失败';
  }
}
