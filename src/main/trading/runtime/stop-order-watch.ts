import type { FeedbackNotification } from '@/bridge';
import { findShortage } from '@/ctp-trading/orders/closable-lots';
import { gatewayOrderErrorMessage } from '@/ctp-trading/orders/gateway-order-errors';
import { type ConditionalOrder, hasStopFailed, needsRecheck } from '@/ctp-trading/records/conditional-order';
import { withRealOrder } from '@/ctp-trading/records/stop-order-result';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { formatDirection } from '@/ctp-trading/vocabulary/directions';

/**
 * Tells the user of a stop order that could not be carried out, also when that happened while the session was away:
 * he counts on it, and need not have its list on the screen.
 */
export class StopOrderWatch {
  readonly #publishFeedback: (notification: FeedbackNotification) => void;
  /** Those that he counts on. They outlive a lost session, as they do at the gateway. */
  readonly #trusted = new Set<string>();
  /** Those that he has been told of, as they will find too few lots. */
  readonly #short = new Set<string>();
  readonly #unsubscribe: () => void;

  constructor(store: TradingStore, publishFeedback: (notification: FeedbackNotification) => void) {
    this.#publishFeedback = publishFeedback;
    this.#unsubscribe = store.subscribe((state, patch) => {
      const { conditionalOrders, orders, isInitializing } = state;
      const isNews = patch.conditionalOrders || patch.orders || patch.isInitializing === false;
      // Until the login is complete, the orders that they have sent may be missing.
      if (!isNews || isInitializing) return;
      for (const order of conditionalOrders) this.#take(withRealOrder(order, orders));
      // A login or another day begins: what was today's position yesterday takes another offset to close.
      if (patch.isInitializing === false) this.#tellShortages(state);
    });
  }

  /** The user leaves the session, and with it all that belongs to it. */
  reset(): void {
    this.#trusted.clear();
    this.#short.clear();
  }

  dispose(): void {
    this.#unsubscribe();
  }

  #tellShortages(state: TradingState): void {
    for (const order of state.conditionalOrders) {
      const { conditionalId } = order;
      const closable = findShortage(order, state);
      if (closable === undefined || this.#short.has(conditionalId)) continue;
      this.#short.add(conditionalId);
      const description = `${describeStop(order)}：当前只有 ${closable} 手可平，触发时会被拒绝，请修改条件单`;
      this.#publishFeedback({ ...NOTICE, title: '条件单可平不足', description });
    }
  }

  #take(order: ConditionalOrder): void {
    const { conditionalId } = order;
    if (!needsRecheck(order) && !hasStopFailed(order)) this.#trusted.add(conditionalId);
    else if (this.#trusted.delete(conditionalId)) this.#publishFeedback(describeFailure(order));
  }
}

const NOTICE = {
  type: 'notification',
  tone: 'error',
  // A position may have lost its protection while nobody looks.
  stays: true,
  suppressOnLoginRoute: true,
  sound: 'newAlertNotification',
} as const;

const describeStop = ({ instrumentId, side, volume }: ConditionalOrder) =>
  `${instrumentId} ${formatDirection(side === 'BUY_STP' ? 'LONG' : 'SHORT')} ${volume}手`;

function describeFailure(order: ConditionalOrder): FeedbackNotification {
  const { errorMsg, statusMsg, errorCode } = order;
  const isUnknown = needsRecheck(order);
  const reason = isUnknown
    ? '断线时正在报单，请先核对真实委托'
    : errorMsg || statusMsg || gatewayOrderErrorMessage(errorCode) || errorCode || '未知错误';
  const title = isUnknown ? '条件单状态未知' : '条件单触发失败';
  return { ...NOTICE, title, description: `${describeStop(order)}：${reason}` };
}
