import type { GatewayData } from '@/gateway-protocol/message';
import { readText } from '@/gateway-protocol/read-values';
import type { Counter } from '../counter';
import { AutoOrders } from '../desk/auto-orders';
import { type LockContext, LockPlans } from '../desk/lock-plans';
import type { OrderRequest } from '../desk/order-desk';
import { isRefusal, type Refusal } from '../desk/refusal';
import { AUTO_MODES } from '../exchange/auto-order';
import { isSameOrder, isWorking, type Order, type OrderNumber } from '../exchange/order';
import type { TradingSession } from '../session/trading-session';
import { autoOrderRow } from './auto-order-rows';
import { readOrder } from './read-order';
import type { Handlers, Push, Reply } from './reply';

type OrderRequestType = 'order.new' | 'order.cancel' | 'recovery.resolve' | 'query.auto_parent';

const NOT_READY: Refusal = { code: 'TRADER_NOT_READY', message: '交易柜台尚未就绪' };
const CONFLICT: Refusal = { code: 'IDEMPOTENCY_CONFLICT', message: '订单标识已被使用' };
const INVALID_AUTO: Refusal = { code: 'INVALID_AUTO_REQUEST', message: '自动开平参数无效' };

/** The terms that must be the same for a request to count as sent again. */
const TERMS = ['contractId', 'side', 'offset', 'hedgeFlag', 'priceType', 'price', 'volume'] as const;

export interface OrderHandlersContext {
  readonly counter: Counter;
  readonly session: TradingSession;
  readonly autoOrders: AutoOrders;
}

/** New orders and cancels. */
export function createOrderHandlers(context: OrderHandlersContext): Handlers<OrderRequestType> {
  const { counter, session, autoOrders } = context;
  const { store, orders } = counter;
  const lockPlans = new LockPlans(store);

  /** A request that comes twice is carried out once. */
  const findReplay = (request: OrderRequest) => {
    const known = store.current.orders.find((order) => order.clientOrderId === request.clientOrderId);
    const isSame = known && TERMS.every((term) => known[term] === request[term]);
    return known && (isSame ? known : CONFLICT);
  };

  const place = (data: GatewayData, request: OrderRequest): Order | Refusal => {
    const submit = () => orders.submit(request, session.route);
    if (data.operation !== 'LOCK') return submit();
    return lockPlans.submit(request, readLockContext(data), session.status.generation, submit);
  };

  const placeAuto = (data: GatewayData, request: OrderRequest, reply: Reply) => {
    const mode = AUTO_MODES.find((known) => known === data.open_close_mode);
    const parentId = readText(data.parent_client_order_id).trim();
    if (request.priceType !== 'LIMIT' || request.timeInForce !== 'GFD') {
      refuse(reply, { code: 'AUTO_REQUIRES_GFD_LIMIT', message: '自动开平仅支持当日有效限价单' }, data);
    } else if (!mode || !parentId) {
      refuse(reply, INVALID_AUTO, data);
    } else {
      const known = autoOrders.find(parentId);
      const isReplay = known !== undefined;
      const result = known ?? autoOrders.submit(request, parentId, mode, session.route);
      if (isRefusal(result)) refuse(reply, result, data);
      else if (isReplay && TERMS.some((term) => result.terms[term] !== request[term])) {
        refuse(reply, CONFLICT, data);
      } else accept(reply, request.clientOrderId, isReplay);
    }
  };

  const accept = (reply: Reply, clientOrderId: string, isReplay: boolean) =>
    reply.ack({
      accepted: true,
      client_order_id: clientOrderId,
      trading_day: counter.tradingDay(),
      replayed: isReplay,
      submit_evidence: 'CTP_SUBMITTED',
      activity_lifecycle: 'ACTIVE',
      recovery_state: '',
      error_source: '',
    });

  return {
    'order.new': (data, reply) => {
      const isAuto = data.open_close_mode !== undefined;
      const request = readOrder(isAuto ? { ...data, offset: 'OPEN' } : data);
      if (!session.mayTrade) refuse(reply, NOT_READY, data);
      else if (isRefusal(request)) refuse(reply, request, data);
      else if (isAuto) placeAuto(data, request, reply);
      else {
        const known = findReplay(request);
        const result = known ?? place(data, request);
        if (isRefusal(result)) refuse(reply, result, data);
        else accept(reply, request.clientOrderId, known !== undefined);
      }
    },
    'order.cancel': (data, reply) => {
      const order = findOrder(store.current.orders, data);
      const result: Order | Refusal = !session.mayTrade
        ? NOT_READY
        : orders.cancel(order ?? readOrderNumber(data));
      const ids = {
        client_order_id: readText(data.client_order_id),
        cancel_intent_id: `cancel-${order?.sysId ?? ''}`,
      };
      if (isRefusal(result)) {
        refuse(reply, result, { ...ids, cancel_error_code: result.code });
      } else {
        reply.ack({ ...ids, accepted: true, cancel_error_code: '', recovery_state: '', error_source: '' });
      }
    },
    'recovery.resolve': (data, reply) => {
      const client_order_id = readText(data.client_order_id);
      const isKnown = store.current.orders.some((order) => order.clientOrderId === client_order_id);
      if (isKnown === (data.resolution === 'ACCEPTED')) reply.ack({ client_order_id });
      else {
        const message = isKnown ? '柜台已有该委托' : '柜台没有该委托';
        reply.refuse({ code: 'SUBMISSION_STATE_CONFLICT', message }, { client_order_id });
      }
    },
    'query.auto_parent': (data, reply) => {
      const order = autoOrders.find(readText(data.parent_id));
      if (order) reply.ack(autoOrderRow(order, store.current.orders));
      else reply.refuse({ code: 'AUTO_PARENT_NOT_FOUND', message: '自动开平父订单不存在' });
    },
  };
}

export function createAutoOrders(counter: Counter, push: Push): AutoOrders {
  return new AutoOrders({
    store: counter.store,
    orders: counter.orders,
    findContract: (id) => counter.contracts.find(id, counter.now()),
    onChange: (order) => push('auto_order.update', autoOrderRow(order, counter.account.orders)),
    onRefusal: (part, { code, message }) =>
      push('error', {
        context: 'OrderInsert',
        message,
        error_id: code,
        order_detail: {
          account_id: counter.account.userId,
          client_order_id: part.clientOrderId,
          instrument_id: part.contractId,
          direction: part.side,
          offset: part.offset,
          price: part.price,
          volume: part.volume,
        },
      }),
  });
}

function refuse(reply: Reply, refusal: Refusal, data: GatewayData): void {
  // Numbers are the counter's own codes.
  const error_source = /^\d+$/.test(refusal.code) ? 'ctp' : 'gateway';
  const { client_order_id, cancel_intent_id = '', cancel_error_code = '' } = data;
  reply.refuse(refusal, {
    accepted: false,
    client_order_id,
    cancel_intent_id,
    cancel_error_code,
    error_source,
  });
}

const readOrderNumber = (data: GatewayData): OrderNumber => ({
  sysId: readText(data.order_sys_id).trim(),
  exchange: readText(data.exchange_id),
});

/** The exchange's number counts first; an order that has none yet goes by the client's id. */
function findOrder(orders: readonly Order[], data: GatewayData): Order | undefined {
  const number = readOrderNumber(data);
  if (number.sysId) return orders.find((order) => isSameOrder(order, number));
  const clientOrderId = readText(data.client_order_id);
  return orders.find((order) => order.clientOrderId === clientOrderId && isWorking(order));
}

function readLockContext(data: GatewayData): LockContext {
  const number = (value: unknown) => (typeof value === 'number' ? value : 0);
  return {
    planId: readText(data.lock_plan_id),
    protectedSide: data.protected_position_side === 'SHORT' ? 'SHORT' : 'LONG',
    longRevision: number(data.long_position_revision),
    shortRevision: number(data.short_position_revision),
    loginGeneration: number(data.login_generation),
  };
}
