import { gatewayOrderErrorMessage } from '@/ctp-trading/orders/gateway-order-errors';
import type { Order } from '@/ctp-trading/records/order';
import type { OrderErrorDetail } from '@/ctp-trading/requests/change-order';
import {
  ORDER_CANCEL_UNKNOWN,
  ORDER_SUBMISSION_UNKNOWN,
  type OrderSubmissionResult,
} from '@/ctp-trading/requests/place-order';
import { ORDER_ERROR_LABELS, type OrderErrorContext } from '@/ctp-trading/vocabulary/order-error-contexts';
import { isOrderRejectedStatusMessage } from '@/ctp-trading/vocabulary/order-status';
import type { GatewayData } from '@/gateway-protocol/message';
import { readText } from '@/gateway-protocol/read-values';
import type { OrderAck, OrderFailure } from '../events/trading-event-emitter';
import { mapOrderErrorDetail } from '../mapping/map-orders';
import type { ClientContext } from './client-context';
import { findOrderBySysId } from './find-order';
import { PendingReplies } from './pending-replies';

export type OrderOperation = OrderAck['operation'];

const ERROR_CONTEXTS: Readonly<Record<OrderOperation, OrderErrorContext>> = {
  new: 'OrderInsert',
  cancel: 'OrderAction',
};

interface AckWait {
  readonly operation: OrderOperation;
  readonly clientOrderId: string;
  readonly startedAt: number;
}

/** The gateway's acknowledgements of new orders and cancels. */
export class OrderAcks {
  readonly #context: ClientContext;
  readonly #timeoutMs: number;
  readonly #waits = new PendingReplies<OrderSubmissionResult, AckWait>();
  /** By the ids that the client gave them: the requests for new orders that somebody waits for. */
  readonly #awaitedOrders = new Map<string, string>();
  /** By request: all that the gateway has not answered yet. */
  readonly #unanswered = new Map<string, OrderErrorDetail>();

  constructor(context: ClientContext, timeoutMs: number) {
    this.#context = context;
    this.#timeoutMs = timeoutMs;
    context.listen('orderAck', (ack) => {
      const orderDetail = this.#unanswered.get(ack.reqId);
      this.#unanswered.delete(ack.reqId);
      const isAwaited = this.#waits.settle(ack.reqId, (wait) => this.#readAck(ack, wait));
      // Nobody waits for it, or no longer: the user still learns of a refusal.
      if (orderDetail && !isAwaited && isRefusal(ack)) {
        context.emitter.emit('orderError', describeRefusal(ack, orderDetail));
      }
    });
    context.listen('orderUpdated', ({ order, eventSource }) => {
      const reqId = eventSource === 'realtime' && this.#awaitedOrders.get(order.clientOrderId);
      if (reqId) this.#waits.settle(reqId, () => createReportedOrderResult(order));
    });
  }

  /** For every order and every cancel that has left. */
  noteSent(reqId: string, operation: OrderOperation, request: GatewayData): void {
    const orderDetail =
      operation === 'new' ? mapOrderErrorDetail(request)! : this.#describeCancelled(request);
    this.#unanswered.set(reqId, orderDetail);
    const { emitter } = this.#context;
    const parentId = readText(request.parent_client_order_id);
    emitter.emit('orderRequestSent', { reqId, operation, orderDetail, parentId });
    if (operation === 'new') emitter.emit('newOrderSent', { ids: [orderDetail.clientOrderId, parentId] });
  }

  waitForOrderAck(
    reqId: string,
    operation: OrderOperation,
    clientOrderId: string,
  ): Promise<OrderSubmissionResult> {
    const { logger } = this.#context;
    const timeoutMs = this.#timeoutMs;
    logger.info('TradingClient waiting for order ACK', { reqId, operation, clientOrderId, timeoutMs });
    const wait = { operation, clientOrderId, startedAt: Date.now() };
    if (operation === 'new') this.#awaitedOrders.set(clientOrderId, reqId);
    const result = this.#waits.wait(reqId, wait, timeoutMs, () => {
      logger.warn('TradingClient order ACK timeout', { reqId, clientOrderId, elapsedMs: timeoutMs });
      const message =
        operation === 'new' ? '订单确认超时，订单可能已在柜台' : '撤单确认超时，撤单请求可能已到达柜台';
      return createUnknownOrderResult(operation, clientOrderId, 'client_ack_timeout', message);
    });
    return result.finally(() => this.#awaitedOrders.delete(clientOrderId));
  }

  /** A cancel names its order by numbers only; one that nobody has reported yet, by the id that we gave it. */
  #describeCancelled(request: GatewayData): OrderErrorDetail {
    const detail = mapOrderErrorDetail(request)!;
    const { clientOrderId, orderSysId, exchangeId } = detail;
    const { orders } = this.#context.store.getState();
    const order = orderSysId.trim()
      ? findOrderBySysId(orders, orderSysId, exchangeId)
      : orders.find((known) => clientOrderId !== '' && known.clientOrderId === clientOrderId);
    if (!order) return detail;
    const { direction, offset, hedgeFlag, price, volume } = order;
    return { ...detail, direction, offset, hedgeFlag, price, volume };
  }

  /** The outcome of whatever is still under way will never be known here. */
  clear(errorSource: string, message: string): void {
    this.#unanswered.clear();
    this.#waits.settleAll(({ operation, clientOrderId }) =>
      createUnknownOrderResult(operation, clientOrderId, errorSource, message),
    );
  }

  #readAck(ack: OrderAck, wait: AckWait): OrderSubmissionResult {
    const { operation, clientOrderId, startedAt } = wait;
    const { reqId, success, accepted, errorCode } = ack;
    const elapsedMs = Date.now() - startedAt;
    this.#context.logger.info('TradingClient order ACK', {
      reqId,
      clientOrderId,
      elapsedMs,
      success,
      accepted,
      errorCode,
    });
    return ack.operation === operation
      ? createOrderAckResult(ack, clientOrderId)
      : createUnknownOrderResult(
          operation,
          clientOrderId,
          'client_protocol_mismatch',
          '订单确认操作类型不匹配',
        );
  }
}

export function isRefusal({ success, accepted }: Pick<OrderAck, 'success' | 'accepted'>): boolean {
  return !success || accepted === false;
}

/** Why it was refused, in words. */
export function reasonOf({
  errorCode,
  cancelErrorCode,
  errorMessage,
}: Pick<OrderSubmissionResult, 'errorCode' | 'cancelErrorCode' | 'errorMessage'>): string {
  const code = errorCode || cancelErrorCode;
  return gatewayOrderErrorMessage(code) ?? (errorMessage || code || '未知错误');
}

/** What the user is told of a refused order or cancel, in the form of the gateway's own errors. */
export function describeRefusal(ack: OrderAck, orderDetail: OrderErrorDetail): OrderFailure {
  const context = ERROR_CONTEXTS[ack.operation];
  const code = ack.errorCode || ack.cancelErrorCode;
  return {
    context,
    message: `${ORDER_ERROR_LABELS[context]}: ${reasonOf(ack)}`,
    ...(code && { errorCode: code }),
    orderDetail,
  };
}

export function createOrderAckResult(ack: OrderAck, fallbackClientOrderId: string): OrderSubmissionResult {
  const result = {
    success: ack.success,
    clientOrderId: ack.clientOrderId || fallbackClientOrderId,
    ...(ack.accepted !== undefined && { accepted: ack.accepted }),
    errorCode: ack.errorCode,
    errorMessage: ack.errorMessage,
    errorSource: ack.errorSource || 'gateway',
    replayed: ack.replayed,
    recoveryState: ack.recoveryState,
  };
  if (ack.operation === 'cancel') {
    return { ...result, cancelIntentId: ack.cancelIntentId, cancelErrorCode: ack.cancelErrorCode };
  }
  const { tradingDay, submitEvidence, activityLifecycle, submissionPersistence } = ack;
  return {
    ...result,
    tradingDay,
    submitEvidence,
    activityLifecycle,
    ...(submissionPersistence !== undefined && { submissionPersistence }),
  };
}

/** The request may have reached the counter or not: this is no refusal. */
export function createUnknownOrderResult(
  operation: OrderOperation,
  clientOrderId: string,
  errorSource: string,
  errorMessage: string,
): OrderSubmissionResult {
  return {
    success: false,
    clientOrderId,
    errorCode: operation === 'new' ? ORDER_SUBMISSION_UNKNOWN : ORDER_CANCEL_UNKNOWN,
    errorMessage,
    errorSource,
    replayed: false,
    recoveryState: 'UNKNOWN',
    ...emptyDetails(operation),
  };
}

/** The counter has reported the order before the gateway has acknowledged it. */
function createReportedOrderResult({ clientOrderId, status, statusMsg }: Order): OrderSubmissionResult {
  const isRejected = status === 'CANCELED' && isOrderRejectedStatusMessage(statusMsg);
  return {
    ...createSentOrderResult('new', clientOrderId),
    success: !isRejected,
    accepted: !isRejected,
    errorSource: 'report',
    ...(isRejected && { errorCode: 'ORDER_REJECTED', errorMessage: statusMsg }),
  };
}

/** The request has left; nobody waits for what the gateway says to it. */
export function createSentOrderResult(
  operation: OrderOperation,
  clientOrderId: string,
): OrderSubmissionResult {
  return {
    success: true,
    clientOrderId,
    errorCode: '',
    errorMessage: '',
    errorSource: 'client_fire_and_forget',
    replayed: false,
    recoveryState: '',
    ...emptyDetails(operation),
  };
}

/** Nothing has left: something else came first. */
export function createUnsentOrderResult(clientOrderId: string, errorMessage: string): OrderSubmissionResult {
  return {
    ...createSentOrderResult('new', clientOrderId),
    success: false,
    errorCode: 'ORDER_NOT_SENT',
    errorMessage,
    errorSource: 'client',
  };
}

function emptyDetails(operation: OrderOperation): Partial<OrderSubmissionResult> {
  return operation === 'new'
    ? { tradingDay: '', submitEvidence: '', activityLifecycle: '' }
    : { cancelIntentId: '', cancelErrorCode: '' };
}
