import { type ConditionalOrder, isPriceMode } from '@/ctp-trading/records/conditional-order';
import { DEFAULT_HEDGE_FLAG } from '@/ctp-trading/records/position';
import type {
  ConditionalOrderChange,
  ConditionalOrderInput,
  ConditionalOrderRef,
  ConditionalOrderSwitch,
} from '@/ctp-trading/requests/conditional-order';
import type { RequestOutcome } from '@/ctp-trading/requests/request-outcome';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { generateClientOrderId } from '@/ctp-trading/vocabulary/client-order-id';
import type { GatewayData } from '@/gateway-protocol/message';
import type { GatewayRequestType } from '@/gateway-protocol/message-types';
import type { ConditionalOrderAck } from '../events/trading-event-emitter';
import type { ClientContext } from './client-context';
import { OperationAcks } from './operation-acks';
import { BETWEEN_STEPS, isBetweenSteps } from './price-step';

type Operation = ConditionalOrderAck['operation'];

/** What the user is told when the gateway refuses without a word of its own. */
const REFUSALS: Readonly<Record<Operation, string>> = {
  create: '条件单预埋失败',
  modify: '条件单修改失败',
  cancel: '条件单撤销失败',
  set_enabled: '条件单启停失败',
  delete: '条件单删除失败',
  delete_all: '条件单全删失败',
  cancel_all: '条件单全撤失败',
};

/** Stop orders that the gateway holds. A change that cannot be asked for fails with a text for the user. */
export class ConditionalOrders {
  readonly #context: ClientContext;
  readonly #acks = new OperationAcks<Operation>('条件单确认操作类型不匹配');
  /** Since the list was asked for: it may come late, and show how things were before. */
  #hasChanged = false;
  #isListAwaited = false;
  /** As they were last told of. */
  #known: readonly ConditionalOrder[];

  constructor(context: ClientContext) {
    this.#context = context;
    this.#known = this.#list;
    context.listen('conditionalOrderAck', (ack) => {
      this.#hasChanged ||= ack.success;
      this.#acks.settle(ack);
    });
    context.listen('conditionalOrderUpdated', () => {
      this.#hasChanged = true;
      this.#known = this.#list;
    });
    context.listen('conditionalOrdersSnapshotReceived', () => {
      // What nobody waits for may be the late answer to an earlier query, or to another account's.
      const isDoubtful = !this.#isListAwaited && this.#known !== this.#list;
      this.#isListAwaited = false;
      this.#known = this.#list;
      if (this.#hasChanged || isDoubtful) this.#tryRefresh();
    });
  }

  get #list(): readonly ConditionalOrder[] {
    return this.#context.store.getState().conditionalOrders;
  }

  async createConditionalOrder(input: ConditionalOrderInput): Promise<RequestOutcome> {
    checkTerms(input, this.#context.store.getState());
    const clientConditionalId = input.clientConditionalId || generateClientOrderId('conditional');
    return this.#request('create', { client_conditional_order_id: clientConditionalId, ...termsOf(input) });
  }

  async updateConditionalOrder(input: ConditionalOrderChange): Promise<RequestOutcome> {
    const ref = refOf(input);
    checkTerms(input, this.#context.store.getState());
    return this.#request('modify', { ...ref, ...termsOf(input) });
  }

  async cancelConditionalOrder(input: ConditionalOrderRef): Promise<RequestOutcome> {
    return this.#request('cancel', refOf(input));
  }

  async setConditionalOrderEnabled(input: ConditionalOrderSwitch): Promise<RequestOutcome> {
    return this.#request('set_enabled', { ...refOf(input), enabled: input.enabled });
  }

  async deleteConditionalOrder(input: ConditionalOrderRef): Promise<RequestOutcome> {
    return this.#request('delete', refOf(input));
  }

  async deleteAllConditionalOrders(): Promise<RequestOutcome> {
    return this.#request('delete_all', {});
  }

  async cancelAllConditionalOrders(): Promise<RequestOutcome> {
    return this.#request('cancel_all', {});
  }

  refreshConditionalOrders(): void {
    this.#hasChanged = false;
    this.#context.gateway.send('conditional_order.query');
    this.#isListAwaited = true;
  }

  clear(errorMsg: string): void {
    this.#acks.clear(errorMsg);
  }

  /** Without a link there is nothing to ask; the next one brings the list. */
  #tryRefresh(): void {
    try {
      this.refreshConditionalOrders();
    } catch (error) {
      this.#context.logger.warn('条件单列表查询未发出', error);
    }
  }

  async #request(operation: Operation, data: GatewayData): Promise<RequestOutcome> {
    const type: GatewayRequestType = `conditional_order.${operation}`;
    const reqId = this.#context.gateway.send(type, data);
    const { success, errorMsg, isUnknown } = await this.#acks.wait(reqId, operation, '条件单确认超时');
    if (success) return { status: 'sent' };
    if (!isUnknown) return { status: 'refused', reason: errorMsg || REFUSALS[operation] };
    this.#tryRefresh();
    return { status: 'unknown', reason: errorMsg };
  }
}

function refOf({ conditionalId }: ConditionalOrderRef) {
  if (!conditionalId.trim()) throw new Error('条件单编号不能为空');
  return { conditional_order_id: conditionalId };
}

function checkTerms(input: ConditionalOrderInput, state: TradingState): void {
  const { instrumentId, exchangeId, side, triggerPrice, volume, priceMode, limitPrice } = input;
  if (!instrumentId.trim() || !exchangeId.trim()) throw new Error('条件单缺少合约或交易所');
  if (side !== 'BUY_STP' && side !== 'SELL_STP') throw new Error('条件单方向无效');
  if (!isPositive(triggerPrice)) throw new Error('触发价必须为正数');
  if (!Number.isInteger(volume) || volume <= 0) throw new Error('条件单数量必须为正整数');
  if (isPriceMode(priceMode)) return;
  if (!isPositive(limitPrice)) throw new Error('限价单价格必须为正数');
  if (isBetweenSteps(limitPrice, instrumentId, state)) throw new Error(`限价单${BETWEEN_STEPS}`);
}

function isPositive(price: number | undefined): price is number {
  return price !== undefined && Number.isFinite(price) && price > 0;
}

function termsOf(input: ConditionalOrderInput) {
  return {
    instrument_id: input.instrumentId,
    exchange_id: input.exchangeId,
    side: input.side,
    trigger_price: input.triggerPrice,
    ...(isPriceMode(input.priceMode) ? { price_mode: input.priceMode } : { limit_price: input.limitPrice }),
    volume: input.volume,
    offset: input.offset,
    hedge_flag: input.hedgeFlag || DEFAULT_HEDGE_FLAG,
    time_in_force: input.timeInForce,
  };
}
