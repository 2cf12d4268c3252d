import { DEFAULT_HEDGE_FLAG } from '@/ctp-trading/records/position';
import type { GatewayData } from '@/gateway-protocol/message';
import { readText } from '@/gateway-protocol/read-values';
import type { ExecOrders, ExecRequest } from '../desk/exec-orders';
import { isRefusal, type Refusal } from '../desk/refusal';
import type { TradingSession } from '../session/trading-session';
import { execOrderRow } from './exec-order-row';
import { isVolume, OFFSETS } from './read-order';
import type { Handlers } from './reply';

const INVALID: Refusal = { code: 'INVALID_PARAMS', message: '行权参数无效' };
const NOT_READY: Refusal = { code: 'TRADER_NOT_READY', message: '交易柜台尚未就绪' };

/** Exercising options, or giving them up. */
export function createExecHandlers(
  execOrders: ExecOrders,
  session: TradingSession,
): Handlers<'exec_order.insert' | 'exec_order.action'> {
  return {
    'exec_order.insert': (data, reply) => {
      const client_exec_order_id = readText(data.client_exec_order_id);
      const request = readExecRequest(data) ?? INVALID;
      const result = !session.mayTrade
        ? NOT_READY
        : isRefusal(request)
          ? request
          : execOrders.submit(request, session.route);
      if (isRefusal(result)) {
        reply.refuse(result, { client_exec_order_id });
        return;
      }
      reply.ack({ client_exec_order_id });
      reply.push('exec_order.update', execOrderRow(result));
    },
    'exec_order.action': (data, reply) => {
      const client_exec_order_id = readText(data.client_exec_order_id);
      const result = session.mayTrade
        ? execOrders.cancel(readText(data.exec_order_sys_id).trim(), client_exec_order_id)
        : NOT_READY;
      if (isRefusal(result)) {
        reply.refuse(result, { client_exec_order_id });
        return;
      }
      reply.ack({ client_exec_order_id });
      reply.push('exec_order.update', execOrderRow(result));
    },
  };
}

function readExecRequest(data: GatewayData): ExecRequest | undefined {
  const { action_type: action, posi_direction: side, volume } = data;
  const offset = OFFSETS.find((known) => known === data.offset);
  const isAction = action === 'EXEC' || action === 'ABANDON';
  if (!isAction || (side !== 'LONG' && side !== 'SHORT') || !offset || !isVolume(volume)) return undefined;
  return {
    action,
    side,
    offset,
    volume,
    clientExecOrderId: readText(data.client_exec_order_id),
    contractId: readText(data.instrument_id),
    hedgeFlag: readText(data.hedge_flag) || DEFAULT_HEDGE_FLAG,
    reservePositionFlag: readText(data.reserve_position_flag),
    closeFlag: readText(data.close_flag),
  };
}
