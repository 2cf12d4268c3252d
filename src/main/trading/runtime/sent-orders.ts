import { gatewayOrderErrorMessage } from '@/ctp-trading/orders/gateway-order-errors';
import { hasEnded, type Order } from '@/ctp-trading/records/order';
import { ORDER_CANCEL_UNKNOWN, ORDER_SUBMISSION_UNKNOWN } from '@/ctp-trading/requests/place-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { isOrderInsertContext } from '@/ctp-trading/vocabulary/order-error-contexts';
import { isOrderRejectedStatusMessage, isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import { findOrderBySysId, isSameNumber } from '../client/find-order';
import { describeRefusal, isRefusal } from '../client/order-acks';
import type { OrderFailure, TradingEventEmitter, TradingEvents } from '../events/trading-event-emitter';

type SentRequest = TradingEvents['orderRequestSent'];

/** Until then the exchange has reported nearly every order. */
const REPORT_OVERDUE_MS = 5_000;

/**
 * Orders and cancels that the user believes to be on their way. What the gateway says to them is lost when the link or
 * the session breaks, or may never come; a list of all orders then shows what became of them, and the user is told.
 */
export class SentOrders {
  readonly #emitter: TradingEventEmitter;
  readonly #store: TradingStore;
  readonly #askForOrders: () => void;
  #underWay: readonly SentRequest[] = [];
  #inDoubt: readonly SentRequest[] = [];
  readonly #undo: readonly (() => void)[];

  constructor(emitter: TradingEventEmitter, store: TradingStore, askForOrders: () => void) {
    this.#emitter = emitter;
    this.#store = store;
    this.#askForOrders = askForOrders;
    const doubt = () => this.doubt();
    this.#undo = [
      emitter.on('orderRequestSent', (request) => {
        this.#underWay = [...this.#underWay, request];
        setTimeout(() => this.#doubtOverdue(request), REPORT_OVERDUE_MS);
      }),
      emitter.on('orderAck', (ack) => {
        if (!isRefusal(ack)) return;
        const isAnswered = ({ reqId }: SentRequest) => reqId === ack.reqId;
        const doubted = this.#inDoubt.find(isAnswered);
        this.#forget(isAnswered);
        // The trading client tells of all others.
        if (doubted) emitter.emit('orderError', describeRefusal(ack, doubted.orderDetail));
      }),
      emitter.on('orderUpdated', ({ order, eventSource }) => {
        if (eventSource === 'realtime')
          this.#underWay = this.#underWay.filter((request) => !isSettledBy(request, order));
      }),
      emitter.on('orderError', (failure) => this.#forget((request) => isAbout(request, failure))),
      emitter.on('connectionChanged', ({ status }) => {
        if (status !== 'connected') doubt();
      }),
      emitter.on('sessionExpired', doubt),
      emitter.on('traderDisconnected', doubt),
      emitter.on('ordersQueried', () => this.#resolveDoubts()),
    ];
  }

  /** Nobody knows what became of them; the next list of all orders tells. */
  doubt(): void {
    this.#inDoubt = [...this.#inDoubt, ...this.#underWay];
    this.#underWay = [];
  }

  #doubtOverdue(request: SentRequest): void {
    if (!this.#underWay.includes(request)) return;
    this.#underWay = this.#underWay.filter((other) => other !== request);
    this.#inDoubt = [...this.#inDoubt, request];
    this.#askForOrders();
  }

  /** The user leaves the session. No list will come any more for what is in doubt, and he has to know. */
  reset(): void {
    const { orders } = this.#store.getState();
    const isReported = (request: SentRequest) => orders.some((order) => isSettledBy(request, order));
    const unknown = this.#inDoubt.filter((request) => !isReported(request));
    this.#underWay = [];
    this.#inDoubt = [];
    for (const { operation, orderDetail } of unknown) {
      const failure = operation === 'new' ? UNKNOWN_ORDER : UNKNOWN_CANCEL;
      this.#emitter.emit('orderError', { ...failure, orderDetail });
    }
  }

  dispose(): void {
    this.#underWay = [];
    this.#inDoubt = [];
    for (const remove of this.#undo) remove();
  }

  #forget(isSettled: (request: SentRequest) => boolean): void {
    this.#underWay = this.#underWay.filter((request) => !isSettled(request));
    this.#inDoubt = this.#inDoubt.filter((request) => !isSettled(request));
  }

  /** A failure is told once, also of an order that was cancelled twice: whoever hears of it may send another cancel. */
  #resolveDoubts(): void {
    const state = this.#store.getState();
    while (this.#inDoubt.length > 0) {
      const request = this.#inDoubt[0]!;
      const { operation, orderDetail } = request;
      this.#inDoubt = this.#inDoubt.slice(1);
      const failure =
        operation === 'new' ? findOrderFailure(request, state) : findCancelFailure(orderDetail, state.orders);
      if (failure) this.#emitter.emit('orderError', { ...failure, orderDetail });
    }
  }
}

type Detail = SentRequest['orderDetail'];

const UNKNOWN_ORDER: OrderFailure = {
  context: 'OrderInsert',
  errorCode: ORDER_SUBMISSION_UNKNOWN,
  message: gatewayOrderErrorMessage(ORDER_SUBMISSION_UNKNOWN)!,
};
const UNKNOWN_CANCEL: OrderFailure = {
  context: 'OrderAction',
  errorCode: ORDER_CANCEL_UNKNOWN,
  message: '撤单请求未得到确认，委托可能仍然有效',
};

function findOrderFailure(
  { orderDetail: { clientOrderId }, parentId = '' }: SentRequest,
  { orders, autoParents }: TradingState,
): OrderFailure | undefined {
  const order = orders.find((known) => known.clientOrderId === clientOrderId && !known.isUnconfirmed);
  if (!order) {
    // The gateway has taken it apart, and may have given the parts ids of their own.
    if (autoParents[parentId]) return undefined;
    return UNKNOWN_ORDER;
  }
  const isRejected = order.status === 'CANCELED' && isOrderRejectedStatusMessage(order.statusMsg);
  return isRejected ? { context: 'OrderRejected', message: `下单失败: ${order.statusMsg}` } : undefined;
}

function findCancelFailure(detail: Detail, orders: readonly Order[]): OrderFailure | undefined {
  const order = findOrderBySysId(orders, detail.orderSysId, detail.exchangeId);
  if (!order || !isWorkingOrderStatus(order.status)) return undefined;
  const message = '撤单请求未得到确认，委托仍然有效';
  return { context: 'OrderAction', errorCode: ORDER_CANCEL_UNKNOWN, message };
}

/** The exchange has an order once it reports it; a cancel has done its work when the order ends. */
function isSettledBy({ operation, orderDetail }: SentRequest, order: Order): boolean {
  if (order.isUnconfirmed) return false;
  return operation === 'new'
    ? order.clientOrderId === orderDetail.clientOrderId
    : hasEnded(order) && isSameNumber(order, orderDetail);
}

function isAbout({ operation, orderDetail }: SentRequest, failure: OrderFailure): boolean {
  const named = failure.orderDetail;
  const isInsert = isOrderInsertContext(failure.context) || failure.context === 'OrderRejected';
  return operation === 'new'
    ? isInsert && named?.clientOrderId === orderDetail.clientOrderId
    : !isInsert && named !== undefined && isSameNumber(named, orderDetail);
}
