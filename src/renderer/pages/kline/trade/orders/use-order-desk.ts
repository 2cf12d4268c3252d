import { useMemo, useState } from 'react';
import type { Order } from '@/ctp-trading/records/order';
import { useLatest } from '@/ui/use-latest';
import { cancelAndDescribe, toCancelOrderInput } from '../../../../shared/order-tickets/sending/cancel-order';
import { showOrderNotice } from '../../../../shared/order-tickets/sending/order-notice';
import {
  amendmentUnderWay,
  describeAmendment,
  sendAmendment,
} from '../../../../shared/order-tickets/sending/submit-amendment';
import { passTradingGate } from '../../../../shared/order-tickets/sending/trading-gate';
import {
  findAmendOriginalOrder,
  orderRemainingVolume,
} from '../../../../shared/order-tickets/ticket/replaced-order';
import {
  useCtpSession,
  useCtpTradingActions,
  useCtpTradingSnapshot,
  useCtpTradingState,
} from '../../../../shared/trading/provider/hooks';
import type { OrderDesk } from './ChartOpenOrdersOverlay';
import { createMove } from './move-order';
import { createOpenOrderSelector } from './order-groups';

/** The working orders of an instrument, and what the chart can do with them. Each deed tells how it ended. */
export function useOrderDesk(instrumentId: string, priceStep: number): OrderDesk {
  const select = useMemo(() => createOpenOrderSelector(instrumentId), [instrumentId]);
  const groups = useCtpTradingState(select);
  const { cancelOrder, repriceOrder } = useCtpTradingActions();
  const readState = useCtpTradingSnapshot();
  const session = useLatest(useCtpSession());
  const [repricingOrderId, setRepricingOrderId] = useState<string>();

  return useMemo(() => {
    const readOrders = () => readState().orders;
    return {
      groups,
      repricingOrderId,
      async onCancel(order) {
        const notice = await cancelAndDescribe(cancelOrder, order, readState());
        showOrderNotice(notice);
        return notice.tone !== 'error';
      },
      async onReprice(order, price) {
        if (!passTradingGate(session.current)) return;
        const move = createMove(order, price);
        const noticeId = `chart-reprice:${order.orderId}`;
        const description = describeAmendment(move, orderRemainingVolume(order), priceStep);
        showOrderNotice(amendmentUnderWay(description), noticeId);
        setRepricingOrderId(order.orderId);
        const end = await sendAmendment(move, priceStep, { repriceOrder, readOrders });
        setRepricingOrderId(undefined);
        showOrderNotice(end.notice, noticeId);
      },
      onOrderGone: (order, deed) => tellGone(order, deed, readOrders()),
    };
  }, [groups, repricingOrderId, cancelOrder, repriceOrder, readState, session, priceStep]);
}

/** A dialog that closes by itself must not look like one that was confirmed. */
function tellGone(order: Order, deed: 'cancel' | 'reprice', orders: readonly Order[]): void {
  const current = findAmendOriginalOrder(toCancelOrderInput(order), orders);
  const reason = GONE.get(current?.status) ?? '原委托已移出图表';
  const title = deed === 'cancel' ? '未发送撤单' : '未发送改价';
  showOrderNotice({ tone: 'info', title, description: `${order.instrumentId}：${reason}` });
}

const GONE: ReadonlyMap<Order['status'] | undefined, string> = new Map([
  ['FILLED', '原委托已全部成交'],
  ['CANCELED', '原委托已撤'],
]);
