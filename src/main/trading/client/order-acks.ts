import {
  gatewayOrderErrorMessage,
  ORDER_CANCEL_UNKNOWN,
  ORDER_SUBMISSION_UNKNOWN,
  type OrderAck,
  type OrderSubmissionResult,
} from '@/ctp-trading';
import {
  type GatewayData,
  mapOrderErrorDetail,
  ORDER_ERROR_LABELS,
  type OrderErrorContext,
} from '@/ctp-trading/gateway';
import type { ClientContext } from './client-context';
import { PendingReplies } from './pending-replies';

export type OrderOperation = OrderAck['operation'];

/** How long a refusal of an order that nobody waits for is still told to the user. */
const LATE_REFUSAL_MS = 120_000;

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
  private readonly context: ClientContext;
  private readonly timeoutMs: number;
  private readonly waits = new PendingReplies<OrderSubmissionResult, AckWait>();
  private readonly watched = new PendingReplies<OrderAck | null>();

  constructor(context: ClientContext, timeoutMs: number) {
    this.context = context;
    this.timeoutMs = timeoutMs;
    context.listen('orderAck', (ack) => {
      this.watched.settle(ack.reqId, () => ack);
      this.waits.settle(ack.reqId, (wait) => this.readAck(ack, wait));
    });
  }

  waitForOrderAck(
    reqId: string,
    operation: OrderOperation,
    clientOrderId: string,
  ): Promise<OrderSubmissionResult> {
    const { logger } = this.context;
    const { timeoutMs } = this;
    logger.info('TradingClient waiting for order ACK', { reqId, operation, clientOrderId, timeoutMs });
    const wait = { operation, clientOrderId, startedAt: Date.now() };
    return this.waits.wait(reqId, wait, timeoutMs, () => {
      logger.warn('TradingClient order ACK timeout', { reqId, clientOrderId, elapsedMs: timeoutMs });
      const message =
        operation === 'new' ? '订单确认超时，订单可能已在柜台' : '撤单确认超时，撤单请求可能已到达柜台';
      return createUnknownOrderResult(operation, clientOrderId, 'client_ack_timeout', message);
    });
  }

  /**
   * The caller has been told "sent" and waits no longer. If the gateway then refuses the request, the user
   * still learns of it, as of any other refusal.
   */
  async reportLateRefusal(reqId: string, operation: OrderOperation, request: GatewayData): Promise<void> {
    const ack = await this.watched.wait(reqId, undefined, LATE_REFUSAL_MS, () => null);
    if (!ack || (ack.success && ack.accepted !== false)) return;
    const context = ERROR_CONTEXTS[operation];
    const code = ack.errorCode || ack.cancelErrorCode;
    const reason = gatewayOrderErrorMessage(code) ?? (ack.errorMessage || code || '未知错误');
    const orderDetail = mapOrderErrorDetail(request);
    this.context.emitter.emit('orderError', {
      context,
      message: `${ORDER_ERROR_LABELS[context]}: ${reason}`,
      ...(code && { errorCode: code }),
      ...(orderDetail && { orderDetail }),
    });
  }

  /** The outcome of whatever is still under way will never be known here. */
  clear(errorSource: string, message: string): void {
    this.watched.settleAll(() => null);
    this.waits.settleAll(({ operation, clientOrderId }) =>
      createUnknownOrderResult(operation, clientOrderId, errorSource, message),
    );
  }

  private readAck(ack: OrderAck, wait: AckWait): OrderSubmissionResult {
    const { operation, clientOrderId, startedAt } = wait;
    const { reqId, success, accepted, errorCode } = ack;
    const elapsedMs = Date.now() - startedAt;
    this.context.logger.info('TradingClient order ACK', {
      ...{ reqId, clientOrderId, elapsedMs, success, accepted, errorCode },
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

function emptyDetails(operation: OrderOperation): Partial<OrderSubmissionResult> {
  return operation === 'new'
    ? { tradingDay: '', submitEvidence: '', activityLifecycle: '' }
    : { cancelIntentId: '', cancelErrorCode: '' };
}
