import { DEFAULT_HEDGE_FLAG } from '@/ctp-trading/records/position';
import type { ReplaceCloseOrdersInput, ReplaceCloseOrdersResult } from '@/ctp-trading/requests/change-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { generateSubmissionClientOrderId } from '@/ctp-trading/vocabulary/client-order-id';
import { directionToCtpCode } from '@/ctp-trading/vocabulary/directions';
import type { OrderReplaceAck, OrderReplaceUpdate } from '../events/trading-event-emitter';
import type { ClientContext } from './client-context';
import { PendingReplies } from './pending-replies';
import { BETWEEN_STEPS, isBetweenSteps, isPriceOf } from './price-step';

export const ORDER_REPLACE_ACK_TIMEOUT_MS = 5_000;
export const ORDER_REPLACE_UPDATE_TIMEOUT_MS = 20_000;

interface Replacement {
  readonly replaceIntentId: string;
  readonly clientOrderId: string;
  readonly cancelOrderIds: readonly string[];
}

/** Lets the gateway cancel working close orders and place a new one in one go. */
export class OrderReplace {
  readonly #context: ClientContext;
  /** By intent: the outcome, which comes as an update. */
  readonly #outcomes = new PendingReplies<ReplaceCloseOrdersResult, Replacement>();
  /** By request: whether the gateway took it at all. */
  readonly #acks = new PendingReplies<undefined, Replacement>();

  constructor(context: ClientContext) {
    this.#context = context;
    context.listen('orderReplaceAck', (ack) => {
      this.#acks.settle(ack.reqId, ({ replaceIntentId }) => {
        if (!ack.success)
          this.#outcomes.settle(replaceIntentId, (replacement) => resultOfAck(ack, replacement));
        return undefined;
      });
    });
    context.listen('orderReplaceUpdate', (update) => {
      this.#outcomes.settle(update.replaceIntentId, (replacement) => resultOfUpdate(update, replacement));
    });
  }

  async replaceCloseOrders(input: ReplaceCloseOrdersInput): Promise<ReplaceCloseOrdersResult> {
    checkReplacement(input, this.#context.store.getState());
    const replacement: Replacement = {
      replaceIntentId: input.replaceIntentId ?? generateSubmissionClientOrderId(),
      clientOrderId: input.replacementClientOrderId ?? generateSubmissionClientOrderId(),
      cancelOrderIds: input.cancelOrderIds,
    };
    const { replaceIntentId } = replacement;

    let reqId: string;
    try {
      reqId = this.#context.gateway.send('order.replace', buildReplaceRequest(input, replacement));
    } catch (error) {
      const message = error instanceof Error && error.message ? error.message : '撤旧挂新请求发送失败';
      return resultWithout(replacement, 'ACK_REJECTED', 'REPLACE_SEND_FAILED', message);
    }
    this.#context.emitter.emit('newOrderSent', { ids: [replacement.clientOrderId] });
    const outcome = this.#outcomes.wait(replaceIntentId, replacement, ORDER_REPLACE_UPDATE_TIMEOUT_MS, () =>
      resultWithout(
        replacement,
        'RECOVERY_REQUIRED',
        'REPLACE_UPDATE_TIMEOUT',
        '撤旧挂新结果确认超时，请检查订单状态',
      ),
    );
    void this.#acks.wait(reqId, replacement, ORDER_REPLACE_ACK_TIMEOUT_MS, () => {
      const message = '撤旧挂新请求确认超时，请检查订单状态';
      this.#outcomes.settle(replaceIntentId, () =>
        resultWithout(replacement, 'ACK_TIMEOUT', 'REPLACE_ACK_TIMEOUT', message),
      );
      return undefined;
    });
    const result = await outcome;
    this.#acks.settle(reqId, () => undefined);
    return result;
  }

  clear(code: string, message: string): void {
    this.#outcomes.settleAll((replacement) => resultWithout(replacement, 'RECOVERY_REQUIRED', code, message));
    this.#acks.settleAll(() => undefined);
  }
}

function checkReplacement({ cancelOrderIds, newOrder }: ReplaceCloseOrdersInput, state: TradingState): void {
  const { instrumentId, offset, volume, price } = newOrder;
  if (cancelOrderIds.length === 0) throw new Error('撤旧挂新失败: 缺少撤单目标');
  if (offset === 'OPEN') throw new Error('撤旧挂新失败: replacement 必须是平仓单');
  if (!Number.isInteger(volume) || volume <= 0) throw new Error('撤旧挂新失败: replacement 数量无效');
  if (!isPriceOf(price, instrumentId, state)) throw new Error('撤旧挂新失败: replacement 价格无效');
  if (isBetweenSteps(price, instrumentId, state)) throw new Error(`撤旧挂新失败: ${BETWEEN_STEPS}`);
}

function buildReplaceRequest({ cancelOrderIds, newOrder }: ReplaceCloseOrdersInput, ids: Replacement) {
  return {
    replace_intent_id: ids.replaceIntentId,
    cancel_order_ids: [...cancelOrderIds],
    new_order: {
      client_order_id: ids.clientOrderId,
      instrument_id: newOrder.instrumentId,
      exchange_id: newOrder.exchangeId,
      direction: directionToCtpCode(newOrder.direction),
      offset: newOrder.offset,
      ...(newOrder.priceType !== undefined && { price_type: newOrder.priceType }),
      price: newOrder.price,
      volume: newOrder.volume,
      time_in_force: newOrder.timeInForce ?? 'GFD',
      hedge_flag: newOrder.hedgeFlag || DEFAULT_HEDGE_FLAG,
      submission_source: 'REPRICE',
      owner_id: ids.replaceIntentId,
      renderer_precheck: 'NOT_PROVIDED',
    },
  };
}

function resultOfAck(ack: OrderReplaceAck, replacement: Replacement): ReplaceCloseOrdersResult {
  return {
    phase: 'ACK_REJECTED',
    replaceIntentId: ack.replaceIntentId || replacement.replaceIntentId,
    clientOrderId: ack.clientOrderId || replacement.clientOrderId,
    accepted: false,
    errorCode: ack.errorCode || 'REPLACE_CANCEL_FAILED',
    errorMessage: ack.errorMessage,
    submitEvidence: '',
    recoveryState: '',
    cancelOrderIds: ack.cancelOrderIds.length > 0 ? ack.cancelOrderIds : replacement.cancelOrderIds,
    partialCancelSent: ack.partialCancelSent,
    cancelRequestsSent: ack.cancelRequestsSent,
  };
}

function resultOfUpdate(update: OrderReplaceUpdate, replacement: Replacement): ReplaceCloseOrdersResult {
  const { phase, accepted, errorCode, errorMessage, submitEvidence, recoveryState } = update;
  const { cancelOrderIds } = replacement;
  return {
    phase,
    accepted,
    errorCode,
    errorMessage,
    submitEvidence,
    recoveryState,
    replaceIntentId: update.replaceIntentId || replacement.replaceIntentId,
    clientOrderId: update.clientOrderId || replacement.clientOrderId,
    cancelOrderIds,
    partialCancelSent: cancelOrderIds.length > 0,
    cancelRequestsSent: cancelOrderIds.length,
  };
}

/** The client gave up waiting; later order reports tell what became of it. */
function resultWithout(
  { replaceIntentId, clientOrderId, cancelOrderIds }: Replacement,
  phase: string,
  errorCode: string,
  errorMessage: string,
): ReplaceCloseOrdersResult {
  return {
    phase,
    replaceIntentId,
    clientOrderId,
    errorCode,
    errorMessage,
    cancelOrderIds,
    accepted: false,
    submitEvidence: '',
    recoveryState: 'UNKNOWN',
    partialCancelSent: false,
    cancelRequestsSent: 0,
  };
}
