import type { ExecOrder } from '@/ctp-trading/records/exec-order';
import { mayShareExchange } from '@/ctp-trading/records/order-route';
import { DEFAULT_HEDGE_FLAG, positionKey } from '@/ctp-trading/records/position';
import type {
  CancelExecOrderInput,
  ExecOrderOutcome,
  PlaceExecOrderInput,
} from '@/ctp-trading/requests/exec-order';
import { generateSubmissionClientOrderId } from '@/ctp-trading/vocabulary/client-order-id';
import { isExecOrderInsertError } from '@/ctp-trading/vocabulary/order-error-contexts';
import type { ExecOrderAck } from '../events/trading-event-emitter';
import type { ClientContext } from './client-context';
import { OperationAcks } from './operation-acks';

const INSERT_RESULT_WAIT_MS = 1_200;

const OPERATION_WORDS = { insert: '申报', action: '撤销' } as const;

/** Requests to exercise option positions or to abandon them. */
export class ExecOrders {
  readonly #context: ClientContext;
  readonly #refresh: () => void;
  readonly #acks = new OperationAcks<ExecOrderAck['operation']>('行权确认操作类型不匹配');
  /** By the ids that the client gave them: requests that are not acknowledged yet. */
  readonly #inserts = new Map<string, string>();
  /** Positions of which some lots are being declared: nobody can tell yet how many are left. */
  readonly #declared = new Set<string>();

  constructor(context: ClientContext, refresh: () => void) {
    this.#context = context;
    this.#refresh = refresh;
    context.listen('execOrderAck', (ack) => this.#acks.settle(ack));
  }

  /** One at a time for each position: a panel opened again, or another window, would send the same once more. */
  async placeExecOrder(input: PlaceExecOrderInput): Promise<ExecOrderOutcome> {
    if (!Number.isInteger(input.volume) || input.volume <= 0) throw new Error('行权数量必须是正整数');
    const position = positionKey(input.instrumentId, input.posiDirection, input.hedgeFlag ?? '');
    if (this.#declared.has(position))
      return { status: 'refused', reason: '该持仓的上一笔申报正在提交，请稍后' };
    this.#declared.add(position);
    try {
      return await this.#declare(input);
    } finally {
      this.#declared.delete(position);
    }
  }

  async #declare(input: PlaceExecOrderInput): Promise<ExecOrderOutcome> {
    const clientExecOrderId = input.clientExecOrderId || generateSubmissionClientOrderId();
    // The result may come in one go with the acknowledgement, before anybody can act on that.
    const result = this.#followInsert(clientExecOrderId);
    try {
      const outcome = await this.#insert(input, clientExecOrderId);
      if (outcome.status !== 'sent' || (await result.wait())) return outcome;
      return { status: 'refused', reason: '' };
    } finally {
      result.stop();
      this.#inserts.delete(clientExecOrderId);
    }
  }

  #insert(input: PlaceExecOrderInput, clientExecOrderId: string): Promise<ExecOrderOutcome> {
    const reqId = this.#context.gateway.send('exec_order.insert', {
      client_exec_order_id: clientExecOrderId,
      instrument_id: input.instrumentId,
      exchange_id: input.exchangeId,
      volume: input.volume,
      offset: input.offset,
      hedge_flag: input.hedgeFlag || DEFAULT_HEDGE_FLAG,
      action_type: input.actionType,
      posi_direction: input.posiDirection,
      reserve_position_flag: input.reservePositionFlag,
      close_flag: input.closeFlag,
    });
    this.#inserts.set(clientExecOrderId, reqId);
    return this.#waitForAck(reqId, 'insert');
  }

  async cancelExecOrder(input: CancelExecOrderInput): Promise<ExecOrderOutcome> {
    const { gateway, store } = this.#context;
    const reqId = gateway.send(
      'exec_order.action',
      buildCancelExecOrderRequest(input, store.getState().execOrders),
    );
    return this.#waitForAck(reqId, 'action');
  }

  clear(errorMsg: string): void {
    this.#acks.clear(errorMsg);
  }

  async #waitForAck(reqId: string, operation: ExecOrderAck['operation']): Promise<ExecOrderOutcome> {
    const word = OPERATION_WORDS[operation];
    const { success, errorMsg, isUnknown } = await this.#acks.wait(reqId, operation, `行权${word}确认超时`);
    if (success) return { status: 'sent' };
    this.#context.logger.warn(`行权${word}失败:`, errorMsg);
    if (!isUnknown) return { status: 'refused', reason: errorMsg || `行权${word}失败` };
    this.#refresh();
    return { status: 'unknown', reason: errorMsg };
  }

  /** Waiting yields false when CTP refuses the request before it has reported it; silence is no refusal. */
  #followInsert(clientExecOrderId: string) {
    const { emitter, logger } = this.#context;
    let resolve = (_isAccepted: boolean) => {};
    const result = new Promise<boolean>((onEnd) => {
      resolve = onEnd;
    });
    const end = (isAccepted: boolean) => {
      resolve(isAccepted);
      // Whatever the counter says of it, it has arrived: only the acknowledgement is late.
      const reqId = this.#inserts.get(clientExecOrderId) ?? '';
      this.#acks.settle({ reqId, operation: 'insert', success: true, errorMsg: '' });
    };
    const stopErrors = emitter.on('orderError', ({ context, message, execOrderDetail }) => {
      if (!isExecOrderInsertError(context)) return;
      if (execOrderDetail?.clientExecOrderId !== clientExecOrderId) return;
      logger.warn('行权申报被 CTP 拒绝:', message);
      end(false);
    });
    const stopUpdates = emitter.on('execOrderUpdated', ({ execOrder }) => {
      if (execOrder.clientExecOrderId === clientExecOrderId)
        end(execOrder.submitStatus !== 'INSERT_REJECTED');
    });
    let timer: ReturnType<typeof setTimeout> | undefined;
    return {
      wait: () => {
        timer = setTimeout(end, INSERT_RESULT_WAIT_MS, true);
        return result;
      },
      stop: () => {
        clearTimeout(timer);
        stopErrors();
        stopUpdates();
      },
    };
  }
}

/** Sends the exchange's id back as the exchange wrote it, with the blanks around it. */
export function buildCancelExecOrderRequest(input: CancelExecOrderInput, execOrders: readonly ExecOrder[]) {
  const stored = findExecOrder(input, execOrders);
  const sysId = stored?.execOrderSysIdRaw || input.execOrderSysId || stored?.execOrderSysId || '';
  if (!sysId && !input.execOrderRef && !input.clientExecOrderId) {
    throw new Error('撤销行权失败: 缺少执行宣告标识');
  }
  return {
    client_exec_order_id: input.clientExecOrderId || stored?.clientExecOrderId || '',
    instrument_id: input.instrumentId || stored?.instrumentId || '',
    exchange_id: input.exchangeId || stored?.exchangeId || '',
    exec_order_ref: input.execOrderRef || stored?.execOrderRef || '',
    exec_order_sys_id: sysId,
    front_id: input.frontId ?? stored?.frontId ?? 0,
    session_id: input.sessionId ?? stored?.sessionId ?? 0,
  };
}

function findExecOrder(input: CancelExecOrderInput, execOrders: readonly ExecOrder[]): ExecOrder | undefined {
  const { clientExecOrderId, execOrderRef, frontId, sessionId, exchangeId = '' } = input;
  const sysId = input.execOrderSysId.trim();
  if (sysId) {
    return execOrders.find(
      (order) => order.execOrderSysId === sysId && mayShareExchange(order.exchangeId, exchangeId),
    );
  }
  return execOrders.find(
    (order) =>
      (clientExecOrderId && order.clientExecOrderId === clientExecOrderId) ||
      (execOrderRef &&
        order.execOrderRef === execOrderRef &&
        order.frontId === frontId &&
        order.sessionId === sessionId),
  );
}
