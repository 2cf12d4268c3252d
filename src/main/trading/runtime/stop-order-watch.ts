import type { FeedbackNotification } from '@/bridge';
import {
  arePositionsKnown,
  countClosable,
  findClosableLots,
  findShortage,
} from '@/ctp-trading/orders/closable-lots';
import { countWatchedStops } from '@/ctp-trading/orders/count-watched-stops';
import { gatewayOrderErrorMessage } from '@/ctp-trading/orders/gateway-order-errors';
import {
  type ConditionalOrder,
  hasStopFailed,
  isWaitingStop,
  needsRecheck,
} from '@/ctp-trading/records/conditional-order';
import { withRealOrder } from '@/ctp-trading/records/stop-order-result';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { formatDirection } from '@/ctp-trading/vocabulary/directions';
import { hasSplitClose } from '@/ctp-trading/vocabulary/split-close';
import { URGENT_NOTICE } from '../feedback/trading-feedback';

const UNWATCHED = 'unwatched-stops';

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
  /** How many lots each waiting stop found to close. */
  #closable: ReadonlyMap<string, number> = new Map();
  #isToldUnwatched = false;
  readonly #unsubscribe: () => void;

  /** `isUnattended`: nobody sits before the login that goes on. */
  constructor(
    store: TradingStore,
    publishFeedback: (notification: FeedbackNotification) => void,
    isUnattended: () => boolean,
  ) {
    this.#publishFeedback = publishFeedback;
    this.#unsubscribe = store.subscribe((state, patch) => {
      if (patch.settlement && isUnattended()) this.#tellUnwatched(state);
      if (patch.positions || patch.conditionalOrders || patch.isInitializing === false) {
        // What a login brings is no change: another day may have begun.
        this.#followLots(state, patch.isInitializing === false);
      }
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
    this.#closable = new Map();
  }

  dispose(): void {
    this.#unsubscribe();
  }

  /** In the evening the session comes back by itself, and then waits for somebody who confirms the statement. */
  #tellUnwatched(state: TradingState): void {
    const { visible, confirmed } = state.settlement;
    const count = countWatchedStops(state);
    if (visible && !confirmed && count > 0 && !this.#isToldUnwatched) {
      this.#isToldUnwatched = true;
      const description = `结算单未确认，${count} 个条件单暂不监控`;
      this.#publishFeedback({ ...URGENT_NOTICE, id: UNWATCHED, title: '条件单暂不监控', description });
    }
    if (!confirmed || !this.#isToldUnwatched) return;
    this.#isToldUnwatched = false;
    this.#publishFeedback({
      type: 'notification',
      id: UNWATCHED,
      title: '条件单已恢复监控',
      description: '结算单已确认',
      tone: 'success',
    });
  }

  #tellShortages(state: TradingState): void {
    for (const order of state.conditionalOrders) {
      const { conditionalId } = order;
      const closable = findShortage(order, state);
      if (closable === undefined || this.#short.has(conditionalId)) continue;
      this.#short.add(conditionalId);
      const description = `${describeStop(order)}：当前只有 ${closable} 手可平，触发时会被拒绝，请修改条件单`;
      const action = changeToEarlierLots(order, state);
      this.#publishFeedback({
        ...URGENT_NOTICE,
        title: '条件单可平不足',
        description,
        ...(action && { action }),
      });
    }
  }

  /** A stop outlives the position that it was for, and closes the next one. */
  #followLots(state: TradingState, isLogin: boolean): void {
    if (!arePositionsKnown(state)) return;
    const before = this.#closable;
    const waiting = state.conditionalOrders.filter((order) => order.enabled && isWaitingStop(order));
    this.#closable = new Map(
      waiting.flatMap((order) => {
        const { instrumentId, side, hedgeFlag } = order;
        const lots = countClosable(order, findClosableLots(state, instrumentId, side, hedgeFlag));
        return lots === undefined ? [] : [[order.conditionalId, lots] as const];
      }),
    );
    if (isLogin) return;
    for (const order of waiting) {
      const [had, has] = [before, this.#closable].map((lots) => lots.get(order.conditionalId));
      if (had === undefined || has === undefined) continue;
      if (had > 0 && has === 0) this.#tellLots(order, '持仓已平，条件单仍在等待，会平掉以后开的同一合约');
      if (had < order.volume && has >= order.volume) this.#tellLots(order, `又有 ${has} 手可平，到价会平仓`);
    }
  }

  #tellLots(order: ConditionalOrder, text: string): void {
    const { conditionalId } = order;
    this.#publishFeedback({
      ...URGENT_NOTICE,
      tone: 'warning',
      title: '条件单仍在等待',
      description: `${describeStop(order)}：${text}`,
      action: {
        label: '删除条件单',
        commands: [{ type: 'delete-conditional-order', input: { conditionalId } }],
      },
    });
  }

  #take(order: ConditionalOrder): void {
    const { conditionalId } = order;
    if (!needsRecheck(order) && !hasStopFailed(order)) this.#trusted.add(conditionalId);
    else if (this.#trusted.delete(conditionalId)) this.#publishFeedback(describeFailure(order));
  }
}

/** What was today's position yesterday takes another offset to close. */
function changeToEarlierLots(order: ConditionalOrder, state: TradingState): FeedbackNotification['action'] {
  const { conditionalId, instrumentId, exchangeId, side, hedgeFlag, offset, volume } = order;
  const { earlier } = findClosableLots(state, instrumentId, side, hedgeFlag);
  if (offset !== 'CLOSETODAY' || !hasSplitClose(exchangeId) || earlier < volume) return undefined;
  return { label: '改为平昨', commands: [], changesStop: { conditionalId, offset: 'CLOSEYESTERDAY' } };
}

const describeStop = ({ instrumentId, side, volume }: ConditionalOrder) =>
  `${instrumentId} ${formatDirection(side === 'BUY_STP' ? 'LONG' : 'SHORT')} ${volume}手`;

function describeFailure(order: ConditionalOrder): FeedbackNotification {
  const { errorMsg, statusMsg, errorCode } = order;
  const isUnknown = needsRecheck(order);
  const reason = isUnknown
    ? '断线时正在报单，请先核对真实委托'
    : errorMsg || statusMsg || gatewayOrderErrorMessage(errorCode) || errorCode || '未知错误';
  const title = isUnknown ? '条件单状态未知' : '条件单触发失败';
  return { ...URGENT_NOTICE, title, description: `${describeStop(order)}：${reason}` };
}
