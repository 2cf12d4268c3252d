import type { FeedbackNotification } from '@/bridge';
import { gatewayOrderErrorMessage } from '@/ctp-trading/orders/gateway-order-errors';
import { type ConditionalOrder, hasStopFailed, needsRecheck } from '@/ctp-trading/records/conditional-order';
import { withRealOrder } from '@/ctp-trading/records/stop-order-result';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { formatDirection } from '@/ctp-trading/vocabulary/directions';

/**
 * Tells the user of a stop order that could not be carried out, also when that happened while the session was away:
 * he counts on it, and need not have its list on the screen.
 */
export class StopOrderWatch {
  private readonly publishFeedback: (notification: FeedbackNotification) => void;
  /** Those that he counts on. They outlive a lost session, as they do at the gateway. */
  private readonly trusted = new Set<string>();
  private readonly unsubscribe: () => void;

  constructor(store: TradingStore, publishFeedback: (notification: FeedbackNotification) => void) {
    this.publishFeedback = publishFeedback;
    this.unsubscribe = store.subscribe(({ conditionalOrders, orders, isInitializing }, patch) => {
      const isNews = patch.conditionalOrders || patch.orders || patch.isInitializing === false;
      // Until the login is complete, the orders that they have sent may be missing.
      if (!isNews || isInitializing) return;
      for (const order of conditionalOrders) this.take(withRealOrder(order, orders));
    });
  }

  /** The user leaves the session, and with it all that belongs to it. */
  reset(): void {
    this.trusted.clear();
  }

  dispose(): void {
    this.unsubscribe();
  }

  private take(order: ConditionalOrder): void {
    const { conditionalId } = order;
    if (!needsRecheck(order) && !hasStopFailed(order)) this.trusted.add(conditionalId);
    else if (this.trusted.delete(conditionalId)) this.publishFeedback(describeFailure(order));
  }
}

function describeFailure(order: ConditionalOrder): FeedbackNotification {
  const { instrumentId, side, volume, errorMsg, statusMsg, errorCode } = order;
  const isUnknown = needsRecheck(order);
  const reason = isUnknown
    ? '断线时正在报单，请先核对真实委托'
    : errorMsg || statusMsg || gatewayOrderErrorMessage(errorCode) || errorCode || '未知错误';
  return {
    type: 'notification',
    title: isUnknown ? '条件单状态未知' : '条件单触发失败',
    description: `${instrumentId} ${formatDirection(side === 'BUY_STP' ? 'LONG' : 'SHORT')} ${volume}手：${reason}`,
    tone: 'error',
    // A position may have lost its protection while nobody looks.
    stays: true,
    suppressOnLoginRoute: true,
    sound: 'newAlertNotification',
  };
}
