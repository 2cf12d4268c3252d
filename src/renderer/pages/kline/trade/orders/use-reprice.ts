import type { Order } from '@/ctp-trading/records/order';
import { showOrderNotice } from '../../../../shared/order-tickets/sending/order-notice';
import {
  amendmentUnderWay,
  describeAmendment,
  sendAmendment,
} from '../../../../shared/order-tickets/sending/submit-amendment';
import { tellTicketEnd } from '../../../../shared/order-tickets/sending/ticket-end';
import { passTradingGate } from '../../../../shared/order-tickets/sending/trading-gate';
import { orderRemainingVolume } from '../../../../shared/order-tickets/ticket/replaced-order';
import {
  useCtpSession,
  useCtpTradingActions,
  useCtpTradingSnapshot,
} from '../../../../shared/trading/provider/hooks';
import { createMove } from './move-order';

/** Takes a working order to another price and tells how that ended. */
export function useReprice(): (order: Order, price: number, priceStep: number) => Promise<void> {
  const { repriceOrder } = useCtpTradingActions();
  const readState = useCtpTradingSnapshot();
  const session = useCtpSession();
  return async (order, price, priceStep) => {
    if (!passTradingGate(session)) return;
    const move = createMove(order, price);
    const noticeId = `chart-reprice:${order.orderId}`;
    const description = describeAmendment(move, orderRemainingVolume(order), priceStep);
    showOrderNotice(amendmentUnderWay(description), noticeId);
    const readOrders = () => readState().orders;
    const end = await sendAmendment(move, priceStep, { repriceOrder, readOrders });
    tellTicketEnd(end, noticeId);
  };
}
