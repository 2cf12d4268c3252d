import { findReplacementLimit } from '@/ctp-trading/orders/closable-lots';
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
import { findTriggeredThresholds, type OrderCancel } from './order-cancel';
import type { OrderEntry } from './order-entry';
import { BETWEEN_STEPS, isBetweenSteps, isPriceOf } from './price-step';

export const REPRICE_CANCEL_TIMEOUT_MS = 15_000;
const FREEZE_RELEASE_TIMEOUT_MS = 5_000;
const FREEZE_REFRESH_MS = 400;
const SLEEP_MS = 1_000;

interface EndedOrder {
  readonly order?: Order;
  readonly errorMessage: string;
}

interface Amendment {
  readonly order: Order;
  /** The user has cancelled the order itself since: he wants no other one in its place. */
  isUnwanted: boolean;
}

/** Changes the price of a working order: cancels it, waits for its end, places the rest anew. */
export class OrderReprice {
  readonly #context: ClientContext;
  readonly #entry: OrderEntry;
  readonly #cancel: OrderCancel;
  readonly #refreshPositions: () => void;
  readonly #amendments = new Set<Amendment>();
  #isSendingOwnCancel = false;

  constructor(context: ClientContext, entry: OrderEntry, cancel: OrderCancel, refreshPositions: () => void) {
    this.#context = context;
    this.#entry = entry;
    this.#cancel = cancel;
    this.#refreshPositions = refreshPositions;
    context.listen('orderRequestSent', ({ operation, orderDetail }) => {
      const amendment = operation === 'cancel' && this.#find(orderDetail);
      if (amendment && !this.#isSendingOwnCancel) amendment.isUnwanted = true;
    });
  }

  /** Another order takes its place: its end is no end for the user. */
  isAmending(order: Order): boolean {
    return this.#find(order)?.isUnwanted === false;
  }

  /** All questions come first: nobody shall stand without an order because he has said no to the new one. */
  async repriceOrder(
    input: RepriceOrderInput,
    confirmOrderRisk: ConfirmOrderRisk,
  ): Promise<RepriceOrderResult> {
    const ids = readIntentIds(input);
    const { orderFlow, store } = this.#context;
    const order = checkReprice(input, store.getState());
    if (this.#find(order)) throw new Error('改价失败: 该委托正在改价');
    const amendment: Amendment = { order, isUnwanted: false };
    this.#amendments.add(amendment);
    const { epoch } = orderFlow;
    const isOver = () => orderFlow.epoch !== epoch;
    // It may come in one go with the cancel's acknowledgement, before anybody can act on that.
    const refusal = this.#listenForRefusal(order);
    try {
      const wanted = requestedVolume(input) ?? order.volume - order.volumeTraded;
      const alarms = findTriggeredThresholds(
        { instrument_id: order.instrumentId, exchange_id: order.exchangeId },
        store.getState(),
        1,
      );
      const planned = buildReplacement(order, input.newPrice, wanted, ids);
      const confirm: ConfirmOrderRisk = async (request) =>
        (input.isClosedMarketTold && request.reason === 'market_closed') || confirmOrderRisk(request);
      if (!(await this.#entry.mayOrder(planned, confirm, alarms))) {
        return withMessage({ status: 'cancel-not-sent' }, isOver() ? orderFlow.reason : '');
      }
      // Somebody may have cancelled it, or filled it, while the question stood open.
      const current = findOrderBySysId(store.getState().orders, order.orderSysId, order.exchangeId);
      if (current && hasEnded(current)) amendment.isUnwanted = true;
      if (!amendment.isUnwanted) {
        const cancelled = await this.#sendCancel(input, order);
        if (cancelled.errorCode === ORDER_CANCEL_UNKNOWN) return { status: 'cancel-timeout' };
        if (!cancelled.success) return withMessage({ status: 'cancel-not-sent' }, cancelled.errorMessage);
      }
      const ended = await this.#waitForOrderTerminal(order, refusal.message);
      if (ended.errorMessage) return withMessage({ status: 'cancel-not-sent' }, ended.errorMessage);
      if (!ended.order) return { status: 'cancel-timeout' };
      const volume = volumeToReplace(input, order, ended.order);
      if (volume <= 0) return describeFill(ended.order);
      if (amendment.isUnwanted && !isOver()) return { status: 'order-cancelled' };
      const place = async () => {
        // The user has not asked for an order in a later session, and not for one after he has cancelled all.
        if (isOver()) throw new Error(orderFlow.reason);
        if (amendment.isUnwanted) return undefined;
        return this.#entry.sendOrder(buildReplacement(ended.order!, input.newPrice, volume, ids));
      };
      return await this.#placeReplacement(ended.order, volume, place);
    } finally {
      refusal.stop();
      this.#amendments.delete(amendment);
    }
  }

  #find(order: Pick<Order, 'orderSysId' | 'exchangeId'>): Amendment | undefined {
    return [...this.#amendments].find((amendment) => isSameNumber(amendment.order, order));
  }

  #sendCancel({ cancelInput }: RepriceOrderInput, { orderSysId, exchangeId }: Order) {
    this.#isSendingOwnCancel = true;
    try {
      return this.#cancel.sendCancel({ ...cancelInput, orderSysId, exchangeId });
    } finally {
      this.#isSendingOwnCancel = false;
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
    place: () => Promise<OrderSubmissionResult | undefined>,
  ): Promise<RepriceOrderResult> {
    const isClose = ended.offset !== 'OPEN';
    let placed: OrderSubmissionResult | undefined;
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
    if (!placed) return { status: 'order-cancelled' };
    if (placed.success && placed.accepted !== false) {
      return { status: 'submitted', clientOrderId: placed.clientOrderId, volume };
    }
    if (placed.errorCode === ORDER_SUBMISSION_UNKNOWN) {
      const errorMessage = gatewayOrderErrorMessage(ORDER_SUBMISSION_UNKNOWN)!;
      return { status: 'replacement-unknown', clientOrderId: placed.clientOrderId, volume, errorMessage };
    }
    return withMessage({ status: 'replacement-not-sent', volume }, placed.errorMessage || placed.errorCode);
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
  async #waitForCloseFreezeRelease(order: Order): Promise<void> {
    const { store } = this.#context;
    if (!isStillFrozen(order, store.getState())) return;
    const startedAt = Date.now();
    await new Promise<void>((resolve) => {
      const end = () => {
        clearTimeout(timer);
        clearInterval(refresh);
        unsubscribe();
        resolve();
      };
      const timer = setTimeout(end, FREEZE_RELEASE_TIMEOUT_MS);
      const refresh = setInterval(this.#refreshPositions, FREEZE_REFRESH_MS);
      const unsubscribe = store.subscribe((state) => {
        if (!isStillFrozen(order, state)) end();
      });
      this.#refreshPositions();
    });
    // A computer that was asleep has held the timer, but not the market.
    if (Date.now() - startedAt > FREEZE_RELEASE_TIMEOUT_MS + SLEEP_MS)
      throw new Error('等待时间过长，未发出');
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
  if (!isPriceOf(newPrice, order.instrumentId, state)) throw new Error('改价失败: 新价格无效');
  if (isBetweenSteps(newPrice, order.instrumentId, state)) throw new Error(`改价失败: ${BETWEEN_STEPS}`);
  const volume = requestedVolume(input);
  if (volume !== undefined && (!Number.isInteger(volume) || volume < 1)) {
    throw new Error('改价失败: 新单数量必须是正整数');
  }
  const mostLots = findReplacementLimit(order, state);
  if (mostLots !== undefined && volumeToReplace(input, order, order) > mostLots) {
    throw new Error('改价失败: 可平数量不足');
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

function describeFill({ status, volume, volumeTraded }: Order): RepriceOrderResult {
  const cancelledVolume = status === 'FILLED' ? 0 : volume - volumeTraded;
  return { status: 'original-filled', ...(cancelledVolume > 0 && { cancelledVolume }) };
}

function buildReplacement(ended: Order, price: number, volume: number, ids: IntentIds) {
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
  } satisfies PlaceOrderInput;
}

function requestedVolume({ newVolume, replacementVolume }: RepriceOrderInput): number | undefined {
  return newVolume ?? replacementVolume;
}

/** More of the position is frozen than the other orders that close it account for. */
function isStillFrozen(ended: Order, { positions, orders }: TradingState): boolean {
  const side = oppositeDirection(ended.direction);
  const position = positions[positionKey(ended.instrumentId, side, ended.hedgeFlag)];
  if (!position) return false;
  const others = orders.filter(
    (order) =>
      isWorkingOrderStatus(order.status) &&
      order.offset !== 'OPEN' &&
      order.instrumentId === ended.instrumentId &&
      order.direction === ended.direction &&
      order.hedgeFlag === ended.hedgeFlag,
  );
  const held = others.reduce((sum, order) => sum + order.volume - order.volumeTraded, 0);
  return closeFrozenVolume(position) > held;
}

function withMessage<Result extends RepriceOrderResult>(result: Result, message = ''): Result {
  return message ? { ...result, errorMessage: message } : result;
}
