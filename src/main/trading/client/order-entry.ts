import { isLimitOrder } from '@/ctp-trading/orders/volume-limit';
import { DEFAULT_HEDGE_FLAG } from '@/ctp-trading/records/position';
import {
  ORDER_SUBMISSION_UNKNOWN,
  type OrderSubmissionMode,
  type OrderSubmissionResult,
  type PlaceOrderInput,
} from '@/ctp-trading/requests/place-order';
import type { ThresholdCheckItem } from '@/ctp-trading/requests/thresholds';
import { generateSubmissionClientOrderId } from '@/ctp-trading/vocabulary/client-order-id';
import { directionToCtpCode } from '@/ctp-trading/vocabulary/directions';
import type { ClientContext, ConfirmOrderRisk } from './client-context';
import { createSentOrderResult, createUnsentOrderResult, isRefusal, type OrderAcks } from './order-acks';
import { mayOrder, type OrderPayload } from './order-precheck';
import { BETWEEN_STEPS, isBetweenSteps } from './price-step';
import type { ThresholdRequests } from './threshold-requests';

export class OrderEntry {
  readonly #context: ClientContext;
  readonly #thresholds: ThresholdRequests;
  readonly #acks: OrderAcks;
  readonly #getSubmissionMode: () => OrderSubmissionMode;

  constructor(
    context: ClientContext,
    thresholds: ThresholdRequests,
    acks: OrderAcks,
    getSubmissionMode: () => OrderSubmissionMode,
  ) {
    this.#context = context;
    this.#thresholds = thresholds;
    this.#acks = acks;
    this.#getSubmissionMode = getSubmissionMode;
  }

  /** Yields null when nothing was sent. */
  async placeOrder(
    input: PlaceOrderInput,
    confirmOrderRisk: ConfirmOrderRisk,
    mayStillGo = () => true,
  ): Promise<OrderSubmissionResult | null> {
    const { logger, orderFlow } = this.#context;
    const { epoch } = orderFlow;
    const startedAt = Date.now();
    const refusal = findAutoOrderRefusal(input);
    if (refusal) {
      logger.warn(refusal);
      return null;
    }
    const priceRefusal = this.#findPriceRefusal(input);
    if (priceRefusal) throw new Error(`下单失败: ${priceRefusal}`);
    const named = withId(input);
    const { clientOrderId, instrumentId, submissionSource = 'MANUAL' } = named;
    logger.info('TradingClient placeOrder start', {
      clientOrderId,
      instrumentId,
      submissionSource,
      ackWait: this.#getSubmissionMode() === 'ack-wait',
      closeOnly: input.offset !== 'OPEN',
      requiredAckForOperation: input.operation === 'LOCK',
    });
    const mayGo = (await this.mayOrder(named, confirmOrderRisk)) && mayStillGo();
    const elapsedMs = Date.now() - startedAt;
    logger.info('TradingClient placeOrder precheck complete', { clientOrderId, mayGo, elapsedMs });
    if (mayGo) return this.sendOrder(named);
    return orderFlow.epoch === epoch ? null : createUnsentOrderResult(clientOrderId, orderFlow.reason);
  }

  /**
   * The orders of one ticket: none goes out before all checks are over and all questions answered. Yields null when one
   * was answered with no.
   */
  async placeOrders(
    inputs: readonly PlaceOrderInput[],
    confirmOrderRisk: ConfirmOrderRisk,
  ): Promise<readonly OrderSubmissionResult[] | null> {
    const { orderFlow } = this.#context;
    const { epoch } = orderFlow;
    const isOver = () => orderFlow.epoch !== epoch;
    const orders = inputs.map(withId);
    for (const order of orders) {
      const refusal = findAutoOrderRefusal(order) ?? this.#findPriceRefusal(order);
      if (refusal) throw new Error(`下单失败: ${order.instrumentId} ${refusal}`);
    }
    let mayGo = true;
    for (const order of orders) mayGo &&= await this.mayOrder(order, confirmOrderRisk);
    const keepBack = ({ clientOrderId }: NamedOrder, reason = orderFlow.reason) =>
      createUnsentOrderResult(clientOrderId, reason);
    if (isOver()) return orders.map((order) => keepBack(order));
    if (!mayGo) return null;

    const send = (order: NamedOrder) =>
      this.sendOrder(order).catch((error) => keepBack(order, String(error?.message ?? error)));
    if (this.#getSubmissionMode() === 'fire-and-forget') return Promise.all(orders.map(send));
    const results: OrderSubmissionResult[] = [];
    for (const order of orders) {
      const failed = results.find(isRefusal);
      // The others were wanted together with that one: a sold option, say, whose cover was refused.
      if (isOver()) results.push(keepBack(order));
      else results.push(failed ? keepBack(order, describeEarlier(failed)) : await send(order));
    }
    return results;
  }

  /** Asks the user where a threshold stands in the way; `besides`: those that a cancel before the order reaches. */
  mayOrder(
    input: NamedOrder,
    confirmOrderRisk: ConfirmOrderRisk,
    besides?: readonly ThresholdCheckItem[],
  ): Promise<boolean> {
    return mayOrder(this.#context, this.#thresholds, buildOrderPayload(input), confirmOrderRisk, besides);
  }

  /** At once: all checks and questions are over. */
  async sendOrder(input: NamedOrder): Promise<OrderSubmissionResult> {
    const { gateway, logger } = this.#context;
    const { clientOrderId, instrumentId } = input;
    const payload = buildOrderPayload(input);
    const reqId = gateway.send('order.new', payload);
    logger.info('TradingClient order.new sent', { reqId, clientOrderId, instrumentId });
    this.#acks.noteSent(reqId, 'new', payload);

    if (this.#getSubmissionMode() === 'fire-and-forget' && !needsOrderAck(input)) {
      logger.info('TradingClient placeOrder return fire-and-forget', { reqId, clientOrderId });
      return createSentOrderResult('new', clientOrderId);
    }
    const result = await this.#acks.waitForOrderAck(reqId, 'new', clientOrderId);
    const { success, errorCode } = result;
    logger.info('TradingClient placeOrder complete', { reqId, clientOrderId, success, errorCode });
    return result;
  }

  #findPriceRefusal({ instrumentId, priceType, price }: PlaceOrderInput): string | undefined {
    const isBetween = isBetweenSteps(price, instrumentId, this.#context.store.getState());
    return isLimitOrder(priceType) && isBetween ? BETWEEN_STEPS : undefined;
  }
}

type NamedOrder = PlaceOrderInput & { readonly clientOrderId: string };

const withId = (input: PlaceOrderInput): NamedOrder => ({
  ...input,
  clientOrderId: input.clientOrderId ?? generateSubmissionClientOrderId(),
});

const describeEarlier = ({ errorCode }: OrderSubmissionResult): string =>
  `前序订单${errorCode === ORDER_SUBMISSION_UNKNOWN ? '提交状态未知' : '未被接受'}，未尝试提交`;

/** Whoever closes or locks a position must know whether the order stands, in either mode. */
function needsOrderAck(input: PlaceOrderInput): boolean {
  return input.offset !== 'OPEN' || input.openCloseMode !== undefined || input.operation === 'LOCK';
}

function findAutoOrderRefusal(input: PlaceOrderInput): string | undefined {
  if (!input.openCloseMode) return undefined;
  const isDayLimit = (input.priceType ?? 'LIMIT') === 'LIMIT' && (input.timeInForce ?? 'GFD') === 'GFD';
  if (!isDayLimit) return 'AUTO 仅支持 GFD + LIMIT';
  return input.parentIntentId?.trim() ? undefined : 'AUTO 缺少 parentIntentId';
}

/** The data of `order.new`. */
function buildOrderPayload(input: NamedOrder): OrderPayload {
  const { clientOrderId } = input;
  const optional = {
    operation: input.operation,
    protected_position_side: input.protectedPositionSide,
    lock_plan_id: input.lockPlanId,
    long_position_revision: input.longPositionRevision,
    short_position_revision: input.shortPositionRevision,
    login_generation: input.loginGeneration,
  };
  return {
    client_order_id: clientOrderId,
    instrument_id: input.instrumentId,
    direction: directionToCtpCode(input.direction),
    price_type: input.priceType ?? 'LIMIT',
    price: input.price,
    volume: input.volume,
    time_in_force: input.timeInForce ?? 'GFD',
    hedge_flag: input.hedgeFlag || DEFAULT_HEDGE_FLAG,
    submission_source: input.submissionSource ?? 'MANUAL',
    owner_id: input.submissionOwnerId ?? clientOrderId,
    renderer_precheck: input.rendererPrecheck ?? 'NOT_PROVIDED',
    ...(input.openCloseMode
      ? { open_close_mode: input.openCloseMode, parent_client_order_id: input.parentIntentId }
      : { offset: input.offset }),
    ...Object.fromEntries(Object.entries(optional).filter(([, value]) => value !== undefined)),
  };
}
