import { readRecord, readText } from '@/gateway-protocol/read-values';
import type { Counter } from '../counter';
import { isRefusal, type Refusal } from '../desk/refusal';
import { isSameOrder, isWorking, type Order } from '../exchange/order';
import type { TradingSession } from '../session/trading-session';
import { readOrder } from './read-order';
import type { Handlers } from './reply';

const NO_TARGET: Refusal = { code: 'NO_ACTIVE_CLOSE_ORDERS', message: '没有可撤销的活动平仓委托' };
const NOT_FOUND: Refusal = { code: 'ORDER_NOT_FOUND', message: '目标委托不存在' };
const NOT_READY: Refusal = { code: 'TRADER_NOT_READY', message: '交易柜台尚未就绪' };
const NOT_CANCELED: Refusal = { code: 'CANCEL_REJECTED', message: '原平仓委托撤单被柜台拒绝' };

/** Cancels closing orders and puts a new one in their place. */
export function createReplaceHandler(counter: Counter, session: TradingSession): Handlers<'order.replace'> {
  const { orders } = counter;
  return {
    'order.replace': (data, reply) => {
      const cancelOrderIds = Array.isArray(data.cancel_order_ids) ? data.cancel_order_ids.map(String) : [];
      const newOrder = readRecord(data.new_order);
      const ids = {
        replace_intent_id: readText(data.replace_intent_id),
        client_order_id: readText(newOrder.client_order_id),
      };
      const request = readOrder(newOrder);
      const { exchange = '' } = counter.contracts.find(readText(newOrder.instrument_id), counter.now()) ?? {};
      const findOrder = (id: string) =>
        counter.account.orders.find((order) => isSameOrder(order, { sysId: id.trim(), exchange }));
      const targets = findTargets(cancelOrderIds.map(findOrder));
      const refusal = [session.mayTrade ? request : NOT_READY, targets].find(isRefusal);
      if (refusal || isRefusal(request) || isRefusal(targets)) {
        reply.refuse(refusal ?? NOT_FOUND, { ...ids, cancel_order_ids: cancelOrderIds });
        return;
      }
      reply.ack({
        ...ids,
        phase: 'CANCELLING',
        cancel_order_ids: cancelOrderIds,
        partial_cancel_sent: true,
        cancel_requests_sent: cancelOrderIds.length,
      });

      const tell = (phase: string, error?: Refusal) =>
        reply.push('order.replace.update', {
          ...ids,
          phase,
          accepted: phase === 'SUBMITTED',
          recovery_state: '',
          submit_evidence: '',
          ...(error && { error: { code: error.code, message: error.message } }),
        });
      const canceled = targets.filter(isWorking).map((order) => orders.cancel(order));
      if (canceled.some((result) => !isRefusal(result) && isWorking(result))) {
        tell('CANCEL_REJECTED', NOT_CANCELED);
        return;
      }
      // What has traded in the meantime need not be closed again.
      const volume = Math.min(request.volume, counter.closableVolume(request));
      if (volume <= 0) {
        tell('ORIGINAL_FILLED');
        return;
      }
      const result = orders.submit({ ...request, volume }, session.route);
      if (isRefusal(result)) tell('REPLACEMENT_NOT_SENT', result);
      else tell('SUBMITTED');
    },
  };
}

function findTargets(known: readonly (Order | undefined)[]): readonly Order[] | Refusal {
  const targets = known.filter((order) => order !== undefined);
  if (targets.length < known.length) return NOT_FOUND;
  const areClosing = targets.length > 0 && targets.every(({ offset }) => offset !== 'OPEN');
  return areClosing ? targets : NO_TARGET;
}
