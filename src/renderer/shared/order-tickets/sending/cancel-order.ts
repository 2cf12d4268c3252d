import { gatewayOrderErrorMessage } from '@/ctp-trading/orders/gateway-order-errors';
import type { Order } from '@/ctp-trading/records/order';
import type { CancelOrderInput } from '@/ctp-trading/requests/change-order';
import { ORDER_CANCEL_UNKNOWN } from '@/ctp-trading/requests/place-order';
import type { CancelOutcome, CtpTradingActions } from '../../trading/provider/trading-actions';
import { describeOrder } from '../ticket/describe-order';
import { type OrderNotice, showOrderNotice } from './order-notice';

type Catalogue = Parameters<typeof describeOrder>[1];

/** Names the order to cancel; the exchange gets its own number back with its blanks. */
export const toCancelOrderInput = (order: Order, exchangeId = order.exchangeId): CancelOrderInput => ({
  orderId: order.orderId,
  orderSysId: order.orderSysIdRaw.trim() ? order.orderSysIdRaw : order.orderSysId,
  clientOrderId: order.clientOrderId,
  instrumentId: order.instrumentId,
  exchangeId,
  orderRef: order.orderRef,
});

/** Cancels a working order at once and tells how that went: for double clicks, and after a confirmation. */
export async function submitDirectCancel(
  cancelOrder: CtpTradingActions['cancelOrder'],
  order: Order,
  catalogue: Catalogue,
): Promise<void> {
  showOrderNotice(await cancelAndDescribe(cancelOrder, order, catalogue));
}

export async function cancelAndDescribe(
  cancelOrder: CtpTradingActions['cancelOrder'],
  order: Order,
  catalogue: Catalogue,
): Promise<OrderNotice> {
  try {
    const outcome = await cancelOrder(toCancelOrderInput(order));
    return describeCancel(outcome, `${order.instrumentId} ${describeOrder(order, catalogue)}`);
  } catch (error) {
    const description = error instanceof Error ? error.message : '未知错误';
    return { tone: 'error', title: '撤单失败', description };
  }
}

function describeCancel(outcome: CancelOutcome, order: string) {
  switch (outcome.status) {
    case 'sent':
      return { tone: 'normal', title: '撤单已提交', description: order, isNews: true } satisfies OrderNotice;
    case 'unknown': {
      const description = `${order}：${gatewayOrderErrorMessage(ORDER_CANCEL_UNKNOWN) ?? '撤单可能已到达柜台，请查看委托状态'}`;
      return { tone: 'warning', title: '撤单状态未知', description } satisfies OrderNotice;
    }
    case 'not-sent': {
      const description = [order, outcome.reason].filter(Boolean).join('：');
      // Without a reason the user has said no.
      return {
        tone: outcome.reason ? 'error' : 'info',
        title: '撤单未发送',
        description,
      } satisfies OrderNotice;
    }
  }
}
