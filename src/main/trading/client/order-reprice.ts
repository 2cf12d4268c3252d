import { gatewayOrderErrorMessage } from '@/ctp-trading/orders/gateway-order-errors';
import { hasEnded, type Order } from '@/ctp-trading/records/order';
import { closeFrozenVolume, positionKey } from '@/ctp-trading/records/position';
import type { RepriceOrderInput, RepriceOrderResult } from '@/ctp-trading/requests/change-order';
import {
  ORDER_CANCEL_UNKNOWN,
  ORDER_SUBMISSION_UNKNOWN,
  type OrderSubmissionResult,
  type PlaceOrderInput,
} from '@/ctp-trading/requests/place-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { generateSubmissionClientOrderId } from '@/ctp-trading/vocabulary/client-order-id';
import { oppositeDirection } from '@/ctp-trading/vocabulary/directions';
import { isOrderCancelContext } from '@/ctp-trading/vocabulary/order-error-contexts';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import type { ClientContext, ConfirmOrderRisk } from './client-context';
import { findOrderBySysId, isSameNumber } from './find-order';
import type { OrderCancel } from './order-cancel';
import type { OrderEntry } from './order-entry';
import { BETWEEN_STEPS, isBetweenSteps } from './price-step';

export const REPRICE_CANCEL_TIMEOUT_MS = 15_000;
const FREEZE_RELEASE_TIMEOUT_MS = 5_000;
const FREEZE_REFRESH_MS = 400;

interface EndedOrder {
  readonly order?: Order;
  readonly errorMessage: string;
}

/** Changes the price of a working order: cancels it, waits for its end, places the rest anew. */
export class OrderReprice {
  readonly #context: ClientContext;
  readonly #entry: OrderEntry;
  readonly #cancel: OrderCancel;
  readonly #refreshPositions: () => void;
  readonly #repricingOrderSysIds = new Set<string>();

  constructor(context: ClientContext, entry: OrderEntry, cancel: OrderCancel, refreshPositions: () => void) {
    this.#context = context;
    this.#entry = entry;
    this.#cancel = cancel;
    this.#refreshPositions = refreshPositions;
  }

  async repriceOrder(
    input: RepriceOrderInput,
    confirmOrderRisk: ConfirmOrderRisk,
  ): Promise<RepriceOrderResult> {
    const ids = readIntentIds(input);
    const order = checkReprice(input, this.#context.store.getState());
    const key = `${order.exchangeId}|${order.orderSysId}`;
    if (this.#repricingOrderSysIds.has(key)) throw new Error('改价失败: 该委托正在改价');
    this.#repricingOrderSysIds.add(key);
    const { orderFlow } = this.#context;
    const { epoch } = orderFlow;
    // It may come in one go with the cancel's acknowledgement, before anybody can act on that.
    const refusal = this.#listenForRefusal(order);
    try {
      const { orderSysId, exchangeId } = order;
      const cancelInput = { ...input.cancelInput, orderSysId, exchangeId };
      const cancelled = await this.#cancel.cancelOrder(cancelInput, confirmOrderRisk);
      if (!cancelled) return { status: 'cancel-not-sent' };
      if (cancelled.errorCode === ORDER_CANCEL_UNKNOWN) return { status: 'cancel-timeout' };
      if (!cancelled.success) return withMessage({ status: 'cancel-not-sent' }, cancelled.errorMessage);
      const ended = await this.#waitForOrderTerminal(order, refusal.message);
      if (ended.errorMessage) return withMessage({ status: 'cancel-not-sent' }, ended.errorMessage);
      if (!ended.order) return { status: 'cancel-timeout' };
      const volume = volumeToReplace(input, order, ended.order);
      if (volume <= 0) return { status: 'original-filled' };
      const place = () => {
        // The user has not asked for an order in a later session, and not for one after he has cancelled all.
        if (orderFlow.epoch !== epoch) throw new Error(orderFlow.reason);
        return this.#entry.placeOrder(
          buildReplacement(ended.order!, input.newPrice, volume, ids),
          confirmOrderRisk,
        );
      };
      return await this.#placeReplacement(ended.order, volume, place);
    } finally {
      refusal.stop();
      this.#repricingOrderSysIds.delete(key);
    }
  }

  #listenForRefusal(order: Order) {
    let refuse = (_message: string) => {};
    const message = new Promise<string>((resolve) => {
      refuse = resolve;
    });
    const stop = this.#context.emitter.on('orderError', (failure) => {
      const { context, orderDetail } = failure;
      if (!isOrderCancelContext(context) || !orderDetail || !isSameNumber(orderDetail, order)) return;
      // A cancel that nobody has confirmed may still arrive: that is no refusal.
      refuse(failure.errorCode === ORDER_CANCEL_UNKNOWN ? '' : failure.message);
    });
    return { message, stop };
  }

  async #placeReplacement(
    ended: Order,
    volume: number,
    place: () => Promise<OrderSubmissionResult | null>,
  ): Promise<RepriceOrderResult> {
    const isClose = ended.offset !== 'OPEN';
    let placed: OrderSubmissionResult | null;
    try {
      if (isClose) await this.#waitForCloseFreezeRelease(ended);
      placed = await place();
      if (isClose && placed && !placed.success && placed.errorCode === 'FREEZE_UNCERTAIN') {
        await this.#waitForCloseFreezeRelease(ended);
        placed = await place();
      }
    } catch (error) {
      const message = error instanceof Error && error.message ? error.message : '未知错误';
      return withMessage({ status: 'replacement-not-sent', volume }, message);
    }
    if (placed?.success && placed.accepted !== false) {
      return { status: 'submitted', clientOrderId: placed.clientOrderId, volume };
    }
    if (placed?.errorCode === ORDER_SUBMISSION_UNKNOWN) {
      const errorMessage = gatewayOrderErrorMessage(ORDER_SUBMISSION_UNKNOWN)!;
      return { status: 'replacement-unknown', clientOrderId: placed.clientOrderId, volume, errorMessage };
    }
    return withMessage({ status: 'replacement-not-sent', volume }, placed?.errorMessage || placed?.errorCode);
  }

  /** Ends with the order's end, with the broker's refusal to cancel it, or without either after a while. */
  #waitForOrderTerminal(awaited: Order, refusal: Promise<string>): Promise<EndedOrder> {
    const { store } = this.#context;
    const findEnded = (orders: readonly Order[]) => {
      const order = findOrderBySysId(orders, awaited.orderSysId, awaited.exchangeId);
      return order && hasEnded(order) ? order : undefined;
    };
    const endedAlready = findEnded(store.getState().orders);
    if (endedAlready) return Promise.resolve({ order: endedAlready, errorMessage: '' });

    return new Promise((resolve) => {
      const end = (result: EndedOrder) => {
        clearTimeout(timer);
        unsubscribe();
        resolve(result);
      };
      const timer = setTimeout(() => end({ errorMessage: '' }), REPRICE_CANCEL_TIMEOUT_MS);
      const endsAt = Date.now() + REPRICE_CANCEL_TIMEOUT_MS;
      const unsubscribe = store.subscribe((state, patch) => {
        const order = patch.orders && findEnded(state.orders);
        // A computer that was asleep has held the timer, but not the market: the new price is an old one by now.
        if (order) end({ errorMessage: '', ...(Date.now() <= endsAt && { order }) });
      });
      void refusal.then((errorMessage) => end({ errorMessage }));
    });
  }

  /** A cancelled close order keeps its volume frozen until the broker has caught up. */
  #waitForCloseFreezeRelease(order: Order): Promise<void> {
    const { store } = this.#context;
    if (closeFreezeVolume(order, store.getState()) <= 0) return Promise.resolve();

    return new Promise((resolve) => {
      const end = () => {
        clearTimeout(timer);
        clearInterval(refresh);
        unsubscribe();
        resolve();
      };
      const timer = setTimeout(end, FREEZE_RELEASE_TIMEOUT_MS);
      const refresh = setInterval(this.#refreshPositions, FREEZE_REFRESH_MS);
      const unsubscribe = store.subscribe((state) => {
        if (closeFreezeVolume(order, state) <= 0) end();
      });
      this.#refreshPositions();
    });
  }
}

interface IntentIds {
  readonly repriceIntentId: string;
  readonly replacementClientOrderId: string;
}

function readIntentIds({ repriceIntentId, replacementClientOrderId }: RepriceOrderInput): IntentIds {
  if ((repriceIntentId === undefined) !== (replacementClientOrderId === undefined)) {
    throw new Error('改价失败: reprice intent 与 replacement client id 必须成对提供');
  }
  if (repriceIntentId === undefined || replacementClientOrderId === undefined) {
    return {
      repriceIntentId: generateSubmissionClientOrderId(),
      replacementClientOrderId: generateSubmissionClientOrderId(),
    };
  }
  if (!repriceIntentId.trim() || !replacementClientOrderId.trim()) {
    throw new Error('改价失败: reprice intent 与 replacement client id 不能为空');
  }
  return { repriceIntentId, replacementClientOrderId };
}

/** The order to reprice; throws when it or the new terms will not do. */
function checkReprice(input: RepriceOrderInput, state: TradingState): Order {
  const { newPrice, allowSamePrice } = input;
  const order = findOrderForReprice(input, state.orders);
  if (!order) throw new Error('改价失败: 找不到原委托');
  if (!isWorkingOrderStatus(order.status)) throw new Error('改价失败: 原委托已不可撤销');
  if (!order.orderSysId) throw new Error('改价失败: 原委托缺少交易所订单号');
  if (order.priceType !== 'LIMIT') throw new Error('改价失败: 仅限价委托支持改价');
  if (!Number.isFinite(newPrice) || newPrice <= 0) throw new Error('改价失败: 新价格无效');
  if (isBetweenSteps(newPrice, order.instrumentId, state)) throw new Error(`改价失败: ${BETWEEN_STEPS}`);
  const volume = requestedVolume(input);
  if (volume !== undefined && (!Number.isInteger(volume) || volume < 1)) {
    throw new Error('改价失败: 新单数量必须是正整数');
  }
  if (!allowSamePrice && newPrice === order.price) {
    if (volume === undefined) throw new Error('改价失败: 新价格与原价格相同');
    if (volume === order.volume - order.volumeTraded) throw new Error('改价失败: 价格与数量均未变化');
  }
  return order;
}

function findOrderForReprice(
  { cancelInput }: RepriceOrderInput,
  orders: readonly Order[],
): Order | undefined {
  const { orderSysId, orderId, clientOrderId, exchangeId } = cancelInput;
  if (orderSysId.trim()) return findOrderBySysId(orders, orderSysId, exchangeId);
  return (
    orders.find((order) => order.orderId === orderId) ??
    (clientOrderId ? orders.find((order) => order.clientOrderId === clientOrderId) : undefined)
  );
}

/** What the old order got while it was being cancelled need not be had again. */
function volumeToReplace(input: RepriceOrderInput, before: Order, ended: Order): number {
  const remaining = ended.volume - ended.volumeTraded;
  if (ended.status === 'FILLED' || remaining <= 0) return 0;
  const requested = requestedVolume(input);
  const known = input.tradedVolume ?? before.volumeTraded;
  return requested === undefined ? remaining : requested - (ended.volumeTraded - known);
}

function buildReplacement(ended: Order, price: number, volume: number, ids: IntentIds): PlaceOrderInput {
  const { instrumentId, exchangeId, direction, offset, hedgeFlag } = ended;
  return {
    instrumentId,
    exchangeId,
    direction,
    offset,
    hedgeFlag,
    volume,
    price,
    clientOrderId: ids.replacementClientOrderId,
    submissionSource: 'REPRICE',
    submissionOwnerId: ids.repriceIntentId,
    rendererPrecheck: 'NOT_PROVIDED',
    priceType: 'LIMIT',
    timeInForce: 'GFD',
  };
}

function requestedVolume({ newVolume, replacementVolume }: RepriceOrderInput): number | undefined {
  return newVolume ?? replacementVolume;
}

/** What is frozen of the position that a close order closes, which lies on the other side. */
export function closeFreezeVolume(order: Order, { positions }: Pick<TradingState, 'positions'>): number {
  const side = oppositeDirection(order.direction);
  const position = positions[positionKey(order.instrumentId, side, order.hedgeFlag)];
  return position ? closeFrozenVolume(position) : 0;
}

function withMessage<Result extends RepriceOrderResult>(result: Result, message = ''): Result {
  return message ? { ...result, errorMessage: message } : result;
}
