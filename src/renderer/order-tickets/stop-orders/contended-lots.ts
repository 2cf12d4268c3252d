import { type ConditionalOrder, isWaitingStop } from '@/ctp-trading/records/conditional-order';
import type { Order } from '@/ctp-trading/records/order';
import type { ConditionalOrderInput } from '@/ctp-trading/requests/conditional-order';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import { hasSplitClose } from '../order-options';
import type { OrderTicketDraft } from '../ticket-draft';
import { type ClosableLots, countClosable, toStopHedgeFlag } from './stop-order-offset';

// A waiting order to close, a take-profit for instance, holds its lots. The exchange refuses them to a stop that is
// triggered meanwhile, and the position goes on without protection.

type Stop = Pick<ConditionalOrderInput, 'instrumentId' | 'exchangeId' | 'side' | 'offset' | 'hedgeFlag'>;

function countHeldByOrders(orders: readonly Order[], stop: Stop): number {
  const direction = stop.side === 'SELL_STP' ? 'SHORT' : 'LONG';
  const takesToday = stop.offset === 'CLOSETODAY';
  return orders
    .filter(
      (order) =>
        order.instrumentId === stop.instrumentId &&
        order.direction === direction &&
        order.offset !== 'OPEN' &&
        isWorkingOrderStatus(order.status) &&
        toStopHedgeFlag(order.hedgeFlag) === toStopHedgeFlag(stop.hedgeFlag ?? '') &&
        (!hasSplitClose(stop.exchangeId) || (order.offset === 'CLOSETODAY') === takesToday),
    )
    .reduce((sum, { volume, volumeTraded }) => sum + volume - volumeTraded, 0);
}

/** For the dialog of a stop whose lots are held by waiting orders. */
export function describeHeldLots(
  stop: ConditionalOrderInput,
  lots: ClosableLots,
  orders: readonly Order[],
): string | undefined {
  const closable = countClosable(stop, lots);
  if (closable === undefined) return undefined;
  const held = countHeldByOrders(orders, stop);
  if (held === 0 || closable - held >= Math.min(stop.volume, closable)) return undefined;
  return `未成交的平仓委托占用了 ${held} 手：触发时若未撤单，条件单会被拒绝`;
}

/** For the ticket of an order that closes a position with a stop: the other way round. */
export function describeEndangeredStop(
  { closeOnlyOffsets, legs: [leg], hedgeFlag = '' }: OrderTicketDraft,
  stops: readonly ConditionalOrder[],
): string | undefined {
  if (!closeOnlyOffsets || !leg) return undefined;
  const side = leg.side === 'sell' ? 'SELL_STP' : 'BUY_STP';
  const isEndangered = stops.some(
    (stop) =>
      stop.instrumentId === leg.instrumentId &&
      stop.side === side &&
      stop.offset !== 'OPEN' &&
      stop.enabled &&
      isWaitingStop(stop) &&
      toStopHedgeFlag(stop.hedgeFlag) === toStopHedgeFlag(hedgeFlag),
  );
  return isEndangered ? '该持仓已有条件单：本委托未成交时占用仓位，条件单触发后可能被拒绝' : undefined;
}
