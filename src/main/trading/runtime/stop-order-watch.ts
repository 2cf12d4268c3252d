import type { FeedbackNotification } from '@/bridge';
import { type ConditionalOrder, hasStopFailed, needsRecheck } from '@/ctp-trading/records/conditional-order';
import type { Order } from '@/ctp-trading/records/order';
import { type FollowedStop, findOrderOfStop, withRealOrder } from '@/ctp-trading/records/stop-order-result';
import type { LoginAccount } from '@/ctp-trading/requests/session';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import { StopLots } from './stop-lots';
import { describeFailure, describeStop, noticeOfStop, unfilledNoticeId } from './stop-notices';
import { UnwatchedStops } from './unwatched-stops';

interface ToldRest {
  readonly stop: ConditionalOrder;
  readonly left: number;
}

interface WatchedLogin {
  /** Nobody sits before it. */
  readonly isUnattended: boolean;
  readonly account: LoginAccount | undefined;
}

/** An order of a stop that has found nobody by then leaves the position open. */
const FILL_MS = 5_000;

/**
 * Tells the user of a stop order that could not be carried out, also when that happened while the session was away:
 * he counts on it, and need not have its list on the screen.
 */
export class StopOrderWatch {
  readonly #publishFeedback: (notification: FeedbackNotification) => void;
  /** Those that he counts on. They outlive a lost session, as they do at the gateway. */
  readonly #trusted = new Set<string>();
  readonly #lots: StopLots;
  /** Those whose order is waited for, or has been told of. */
  readonly #fills = new Map<string, ReturnType<typeof setTimeout> | undefined>();
  /**
   * What the user was told is left of their orders. These work on when he deletes the stop or leaves the session, and
   * the notice stands.
   */
  readonly #toldRests = new Map<string, ToldRest>();
  readonly #unwatched: UnwatchedStops;
  readonly #store: TradingStore;
  readonly #unsubscribe: () => void;

  constructor(
    store: TradingStore,
    publishFeedback: (notification: FeedbackNotification) => void,
    login: WatchedLogin,
  ) {
    this.#publishFeedback = publishFeedback;
    this.#store = store;
    this.#lots = new StopLots(store, publishFeedback);
    this.#unwatched = new UnwatchedStops(publishFeedback);
    this.#unsubscribe = store.subscribe((state, patch) => {
      if (login.account && patch.settlement && login.isUnattended)
        this.#unwatched.tellUnwatched(state, login.account);
      if (login.account && patch.isLoggedIn) this.#unwatched.tellWatched(login.account);
      if (patch.positions || patch.conditionalOrders || patch.isInitializing === false) {
        // What a login brings is no change: another day may have begun.
        this.#lots.follow(state, patch.isInitializing === false);
      }
      if (patch.orders || patch.positions || patch.isInitializing === false) this.#lots.followOrders(state);
      const { conditionalOrders, orders, isInitializing } = state;
      const isNews = patch.conditionalOrders || patch.orders || patch.isInitializing === false;
      // Until the login is complete, the orders that they have sent may be missing.
      if (!isNews || isInitializing) return;
      for (const told of this.#toldRests.values()) this.#correctUnfilled(told, orders);
      for (const order of conditionalOrders) this.#take(withRealOrder(order, orders));
      // A login or another day begins: what was today's position yesterday takes another offset to close.
      if (patch.isInitializing === false) this.#lots.tellShortages(state);
    });
  }

  /** The user leaves the session, and with it all that belongs to it. */
  reset(): void {
    this.#trusted.clear();
    this.#lots.reset();
    this.#stopWaiting();
  }

  dispose(): void {
    this.#unsubscribe();
    this.#lots.reset();
    this.#stopWaiting();
  }

  #stopWaiting(): void {
    for (const timer of this.#fills.values()) clearTimeout(timer);
    this.#fills.clear();
  }

  /** To the gateway the stop is done; the position is still open. */
  #tellUnfilled(conditionalId: string): void {
    const { conditionalOrders, orders } = this.#store.getState();
    const stop = conditionalOrders.find((known) => known.conditionalId === conditionalId);
    const order = stop && findOrderOfStop(stop, orders);
    // A lost session has taken its list along: the order is waited for again when it is back.
    if (!stop || !order) this.#fills.delete(conditionalId);
    else if (isWorkingOrderStatus(order.status)) this.#publishUnfilled(stop, order);
  }

  #publishUnfilled(stop: ConditionalOrder, order: Order): void {
    const left = order.volume - order.volumeTraded;
    const text = `委托 ${order.orderSysId} 尚有 ${left} 手未成交`;
    const isNews = !this.#toldRests.has(stop.conditionalId);
    this.#toldRests.set(stop.conditionalId, { stop, left });
    this.#publishFeedback({
      ...noticeOfStop(stop, '条件单已触发但未成交', text),
      id: unfilledNoticeId(stop),
      ...(!isNews && { corrects: true, sound: undefined }),
    });
  }

  /** That notice stays until it is closed. Whoever believes it after the fill sells his lots twice. */
  #correctUnfilled({ stop, left: told }: ToldRest, orders: readonly Order[]): void {
    const order = findOrderOfStop(stop, orders);
    if (!order) return;
    const left = order.volume - order.volumeTraded;
    if (isWorkingOrderStatus(order.status)) {
      if (left !== told) this.#publishUnfilled(stop, order);
      return;
    }
    this.#toldRests.delete(stop.conditionalId);
    const end = left > 0 ? `已结束，${left} 手未成交` : '已全部成交';
    this.#publishFeedback({
      type: 'notification',
      id: unfilledNoticeId(stop),
      corrects: true,
      suppressOnLoginRoute: true,
      title: left > 0 ? '条件单未全部成交' : '条件单已成交',
      description: `${describeStop(stop)}：委托 ${order.orderSysId} ${end}`,
      tone: left > 0 ? 'warning' : 'success',
    });
  }

  #take(order: FollowedStop): void {
    const { conditionalId } = order;
    if (order.working && !this.#fills.has(conditionalId)) {
      // What had been sent before anybody watched is told of elsewhere.
      const isWatched = this.#trusted.has(conditionalId);
      const timer = isWatched ? setTimeout(() => this.#tellUnfilled(conditionalId), FILL_MS) : undefined;
      this.#fills.set(conditionalId, timer);
    }
    if (!needsRecheck(order) && !hasStopFailed(order)) this.#trusted.add(conditionalId);
    else if (this.#trusted.delete(conditionalId)) this.#publishFeedback(describeFailure(order));
  }
}
