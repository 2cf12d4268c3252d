import { isPriceMode } from '@/ctp-trading/records/conditional-order';
import { DEFAULT_HEDGE_FLAG } from '@/ctp-trading/records/position';
import type { GatewayData } from '@/gateway-protocol/message';
import { readText } from '@/gateway-protocol/read-values';
import type { ConditionalOrders } from '../desk/conditional-orders';
import { isRefusal, type Refusal } from '../desk/refusal';
import type { ConditionalOrder, ConditionalTerms } from '../exchange/conditional-order';
import type { AccountFeed } from './account-feed';
import { isVolume, OFFSETS, TIMES_IN_FORCE } from './read-order';
import type { Handler, Handlers, Reply } from './reply';

type ConditionalRequest =
  | 'conditional_order.create'
  | 'conditional_order.modify'
  | 'conditional_order.cancel'
  | 'conditional_order.cancel_all'
  | 'conditional_order.set_enabled'
  | 'conditional_order.delete'
  | 'conditional_order.delete_all'
  | 'conditional_order.query';

const INVALID: Refusal = { code: 'INVALID_PARAMS', message: '条件单参数无效' };

export function createConditionalHandlers(
  orders: ConditionalOrders,
  accountFeed: AccountFeed,
): Handlers<ConditionalRequest> {
  const answer = (reply: Reply, result: ConditionalOrder | Refusal) =>
    isRefusal(result) ? reply.refuse(result) : reply.ack({ conditional_order_id: result.id });

  const change =
    (read: (data: GatewayData) => Partial<ConditionalOrder> | undefined): Handler =>
    (data, reply) => {
      const changes = read(data);
      answer(reply, changes ? orders.change(readText(data.conditional_order_id), changes) : INVALID);
    };

  return {
    'conditional_order.create': (data, reply) => {
      const terms = readTerms(data);
      answer(reply, terms ? orders.create(terms, readText(data.client_conditional_order_id)) : INVALID);
    },
    // The terms that an order no longer has must go, too.
    'conditional_order.modify': change((data) => {
      const terms = readTerms(data);
      return terms && { priceMode: undefined, limitPrice: undefined, ...terms };
    }),
    'conditional_order.cancel': change(() => ({ status: 'CANCELED' })),
    'conditional_order.set_enabled': change(({ enabled }) =>
      typeof enabled === 'boolean' ? { isEnabled: enabled } : undefined,
    ),
    'conditional_order.cancel_all': (_data, reply) => {
      orders.cancelAll();
      reply.ack();
    },
    'conditional_order.delete': (data, reply) => {
      const conditional_order_id = readText(data.conditional_order_id);
      const refusal = orders.delete(conditional_order_id);
      if (refusal) {
        reply.refuse(refusal);
        return;
      }
      reply.ack({ conditional_order_id });
      accountFeed.pushConditionalOrders(reply.push);
    },
    'conditional_order.delete_all': (_data, reply) => {
      orders.deleteAll();
      reply.ack();
      accountFeed.pushConditionalOrders(reply.push);
    },
    // The only request whose rows are all its answer.
    'conditional_order.query': (_data, reply) => accountFeed.pushConditionalOrders(reply.push),
  };
}

function readTerms(data: GatewayData): ConditionalTerms | undefined {
  const { side, trigger_price: triggerPrice, price_mode: priceMode, limit_price: limitPrice, volume } = data;
  const offset = OFFSETS.find((known) => known === data.offset);
  const timeInForce = TIMES_IN_FORCE.find((known) => known === data.time_in_force);
  const hasPrice = isPriceMode(priceMode) || isPrice(limitPrice);
  const isSide = side === 'BUY_STP' || side === 'SELL_STP';
  if (!isSide || !offset || !timeInForce || !hasPrice || !isPrice(triggerPrice) || !isVolume(volume)) {
    return undefined;
  }
  return {
    side,
    triggerPrice,
    volume,
    offset,
    timeInForce,
    contractId: readText(data.instrument_id),
    exchange: readText(data.exchange_id),
    hedgeFlag: readText(data.hedge_flag) || DEFAULT_HEDGE_FLAG,
    ...(isPriceMode(priceMode) ? { priceMode } : isPrice(limitPrice) && { limitPrice }),
  };
}

const isPrice = (value: unknown): value is number => typeof value === 'number' && value > 0 && value < 1e20;
