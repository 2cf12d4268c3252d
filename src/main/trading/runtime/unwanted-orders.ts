import type { AutoParent } from '@/ctp-trading/records/auto-parent';
import { hasEnded, hasOwnId, type Order } from '@/ctp-trading/records/order';
import { routeIdentity } from '@/ctp-trading/records/order-route';
import type { CancelOrderInput } from '@/ctp-trading/requests/change-order';
import { ORDER_CANCEL_UNKNOWN } from '@/ctp-trading/requests/place-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { isOrderCancelContext } from '@/ctp-trading/vocabulary/order-error-contexts';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import { DAY_MS, HOUR_MS, MINUTE_MS, SECOND_MS, startOfDay } from '@/shared-core/clock';
import { findOrderBySysId } from '../client/find-order';
import { isRefusal } from '../client/order-acks';
import type { OrderFailure, TradingEventEmitter } from '../events/trading-event-emitter';

/** Refusals of a session that is still being restored. */
const NOT_YET: readonly string[] = ['TRADER_NOT_READY', 'NOT_LOGGED_IN'];
/** A cancel may be lost again; whoever loses it this often will not take it, and the trader has been told. */
const MOST_CANCELS = 3;

interface Cancel {
  readonly isOut: boolean;
  readonly count: number;
  /** How often a session had been ready when it was sent. */
  readonly sentAfter: number;
  readonly reqId?: string;
  /** The trader knows that it is being repeated. */
  readonly isTold?: boolean;
}

const NOT_SENT: Cancel = { isOut: false, count: 0, sentAfter: 0 };

interface UnwantedHooks {
  readonly cancel: (order: Order) => void;
  /** Nobody has come back by a login of his own. */
  readonly isUnattended: () => boolean;
  /** These have stayed wanted for gone while somebody was away: does he still mean it? */
  readonly ask: (orders: readonly Order[]) => void;
}

/**
 * The orders that the trader has cancelled, until each has ended or the exchange has refused its cancel. A link that
 * breaks swallows cancels; and some that "cancel all" means have no number of the exchange yet, without which nothing
 * can be cancelled.
 */
export class UnwantedOrders {
  readonly #store: TradingStore;
  readonly #hooks: UnwantedHooks;
  /** Sent and not reported yet, by the ids that the client gave them, or their automatic parent. */
  readonly #unreported = new Set<string>();
  /** All that were sent from here: while the session is away there is no later one among them. */
  readonly #own = new Set<string>();
  /** Unwanted ones, by the same ids. */
  readonly #awaited = new Set<string>();
  /** Those of them that have been reported since. */
  readonly #reported = new Set<string>();
  readonly #cancels = new Map<string, Cancel>();
  /** How often a session has been ready. */
  #timesReady = 0;
  /** Whose orders they are, and of which day; empty before the first login. */
  #session = '';
  /** When all orders were cancelled whose list is still to come: whatever it brings of before is unwanted. */
  #meansAllBefore: number | undefined;
  readonly #undo: readonly (() => void)[];

  constructor(emitter: TradingEventEmitter, store: TradingStore, hooks: UnwantedHooks) {
    this.#store = store;
    this.#hooks = hooks;
    const cancelAll = () => this.#cancelUnwanted(store.getState().orders);
    this.#undo = [
      emitter.on('newOrderSent', ({ ids }) => {
        for (const id of ids.filter(Boolean)) {
          this.#unreported.add(id);
          this.#own.add(id);
        }
      }),
      emitter.on('allOrdersCancelled', () => {
        this.#meansAllBefore = this.hasSession && !store.getState().isLoggedIn ? Date.now() : undefined;
        this.#giveUpAll();
      }),
      emitter.on('orderRequestSent', ({ reqId, operation, orderDetail }) => {
        const key = this.#findKey(orderDetail);
        const cancel = this.#cancels.get(key);
        if (operation === 'cancel' && cancel)
          this.#cancels.set(key, {
            ...cancel,
            ...{ isOut: true, count: cancel.count + 1, sentAfter: this.#timesReady, reqId },
          });
      }),
      // A refusal that somebody waits for is his answer, and no error.
      emitter.on('orderAck', (ack) => {
        const [key, cancel] = [...this.#cancels].find(([, { reqId }]) => reqId === ack.reqId) ?? [];
        if (!key || !cancel || !isRefusal(ack)) return;
        this.#takeBack(key, cancel, NOT_YET.includes(ack.errorCode || ack.cancelErrorCode));
      }),
      emitter.on('orderUpdated', ({ order }) => {
        const { orderSysId, exchangeId, clientOrderId, orderRef } = order;
        if (!orderSysId) return;
        this.#unreported.delete(clientOrderId);
        // A report may repeat the reference alone; the state remembers the order's own id.
        const known =
          clientOrderId === orderRef && this.#hasUnwanted()
            ? findOrderBySysId(store.getState().orders, orderSysId, exchangeId)
            : undefined;
        this.#cancelUnwanted([known ?? order]);
      }),
      emitter.on('orderError', (failure) => this.#takeFailure(failure)),
      emitter.on('autoParentUpdated', ({ parent }) => {
        // The session takes its list of them along.
        if (this.#own.has(parent.parentId)) for (const id of partsOf(parent)) this.#own.add(id);
        cancelAll();
      }),
      emitter.on('ordersQueried', cancelAll),
      emitter.on('bootstrapCompleted', () => {
        this.#timesReady += 1;
        this.#takeSession();
        if (!hooks.isUnattended()) this.#askAgain();
        cancelAll();
      }),
    ];
  }

  /** Without one there is nothing to cancel, now or later. */
  get hasSession(): boolean {
    return this.#session !== '';
  }

  /** Its cancel has left. One that only makes room for another order is not followed: the trader still wants that. */
  follow({ orderSysId, exchangeId = '', clientOrderId }: CancelOrderInput): void {
    // It may still be reported, and is unwanted then.
    if (!orderSysId.trim() && clientOrderId) this.#awaited.add(clientOrderId);
    const order = findOrderBySysId(this.#store.getState().orders, orderSysId, exchangeId);
    if (order && isWorkingOrderStatus(order.status))
      this.#cancels.set(keyOf(order), { isOut: true, count: 1, sentAfter: this.#timesReady });
  }

  /** The user leaves the session, and with it all that belongs to it. */
  reset(): void {
    this.#session = '';
    this.#meansAllBefore = undefined;
    for (const ids of [this.#unreported, this.#own, this.#awaited, this.#reported, this.#cancels])
      ids.clear();
  }

  dispose(): void {
    for (const remove of this.#undo) remove();
  }

  /** Numbers of the exchange begin anew every day, and another account has other orders. */
  #takeSession(): void {
    const { account, tradingDay } = this.#store.getState();
    const session = `${account.accountId} ${tradingDay}`;
    if (session !== this.#session) this.reset();
    this.#session = session;
    if (this.#meansAllBefore !== undefined) this.#giveUpAll(this.#meansAllBefore);
    this.#meansAllBefore = undefined;
  }

  /** What was meant while nobody could be reached may not be meant any more by whoever comes back later. */
  #askAgain(): void {
    const isPending = (order: Order) =>
      isWorkingOrderStatus(order.status) && this.#cancels.get(keyOf(order))?.isOut === false;
    const orders = this.#store.getState().orders.filter(isPending);
    for (const ids of [this.#awaited, this.#reported, this.#cancels]) ids.clear();
    if (orders.length > 0) this.#hooks.ask(orders);
  }

  #giveUpAll(before = Number.POSITIVE_INFINITY): void {
    for (const id of this.#unreported) this.#awaited.add(id);
    this.#unreported.clear();
    for (const order of this.#store.getState().orders) {
      if (hasEnded(order) || (!this.#own.has(idOf(order)) && placedAt(order) > before)) continue;
      if (order.orderSysId) this.#cancels.set(keyOf(order), NOT_SENT);
      else if (idOf(order)) this.#awaited.add(idOf(order));
    }
  }

  #hasUnwanted(): boolean {
    return this.#awaited.size > 0 || this.#cancels.size > 0;
  }

  #cancelUnwanted(orders: readonly Order[]): void {
    if (!this.#hasUnwanted()) return;
    this.#takeReported(orders);
    const { isLoggedIn, isInitializing, traderLoggedIn } = this.#store.getState();
    const mayCancel = isLoggedIn && !isInitializing && traderLoggedIn !== false;
    for (const order of orders) {
      const key = keyOf(order);
      const cancel = this.#cancels.get(key);
      if (!cancel) continue;
      // The first reports of an order, even with its number, do not say yet that it works.
      if (hasEnded(order)) this.#cancels.delete(key);
      else if (isWorkingOrderStatus(order.status) && !cancel.isOut && mayCancel) this.#send(order);
    }
  }

  #takeReported(orders: readonly Order[]): void {
    if (this.#awaited.size === 0) return;
    const ids = new Set([...this.#awaited, ...childrenOf(this.#awaited, this.#store.getState())]);
    for (const order of orders) {
      const id = ids.has(order.clientOrderId) ? order.clientOrderId : idOf(order);
      if (!order.orderSysId || !ids.has(id) || this.#reported.has(id)) continue;
      this.#reported.add(id);
      if (!this.#cancels.has(keyOf(order))) this.#cancels.set(keyOf(order), NOT_SENT);
    }
  }

  #send(order: Order): void {
    try {
      this.#hooks.cancel(order);
    } catch {
      // The link has just broken: the next one reports the order again.
    }
  }

  /** What to tell of a failed cancel that is repeated by itself; nothing of one that is left to the trader. */
  describeRepetition(failure: OrderFailure): Repetition | undefined {
    const { key, cancel, isLost, isTooEarly } = this.#readFailure(failure);
    if (!cancel || !(isLost || isTooEarly)) return undefined;
    this.#cancels.set(key, { ...cancel, isTold: true });
    const message = isLost ? '撤单未确认，正在重试' : '交易柜台尚未就绪，撤单尚未发出，恢复后自动撤单';
    return { message, isNews: !cancel.isTold };
  }

  #takeFailure(failure: OrderFailure): void {
    const { key, cancel, isLost, isTooEarly } = this.#readFailure(failure);
    if (cancel) this.#takeBack(key, cancel, isLost || isTooEarly, isLost);
  }

  #takeBack(key: string, cancel: Cancel, isRepeated: boolean, isLost = false): void {
    if (!isRepeated) {
      // The trader knows, and decides anew.
      this.#cancels.delete(key);
      return;
    }
    // Whoever was not ready has not lost it.
    this.#cancels.set(key, { ...cancel, isOut: false, count: cancel.count - (isLost ? 0 : 1) });
    // A refusal may come so late that the session which was not ready yet is, and nothing else sends the cancel again.
    if (isLost || cancel.sentAfter < this.#timesReady) this.#cancelUnwanted(this.#store.getState().orders);
  }

  #readFailure({ context, errorCode = '', orderDetail }: OrderFailure) {
    const key = orderDetail && isOrderCancelContext(context) ? this.#findKey(orderDetail) : '';
    const cancel = this.#cancels.get(key);
    const isLost = errorCode === ORDER_CANCEL_UNKNOWN && cancel !== undefined && cancel.count < MOST_CANCELS;
    return { key, cancel, isLost, isTooEarly: NOT_YET.includes(String(errorCode)) };
  }

  /** Also of an order that is not listed while its session is away. */
  #findKey({ orderSysId, exchangeId }: Numbered): string {
    const order = findOrderBySysId(this.#store.getState().orders, orderSysId, exchangeId);
    return keyOf(order ?? { orderSysId: orderSysId.trim(), exchangeId });
  }
}

export interface Repetition {
  readonly message: string;
  readonly isNews: boolean;
}

/** By the exchange's clock, which tells the time of the day: the last time that it was that late. */
function placedAt({ orderTime }: Order): number {
  const [hours = 0, minutes = 0, seconds = 0] = orderTime.split(':').map(Number);
  const now = Date.now();
  const at = startOfDay(now) + hours * HOUR_MS + minutes * MINUTE_MS + seconds * SECOND_MS;
  return at > now + MINUTE_MS ? at - DAY_MS : at;
}

type Numbered = Pick<Order, 'orderSysId' | 'exchangeId'>;

const keyOf = ({ exchangeId, orderSysId }: Numbered) => `${exchangeId}|${orderSysId}`;

/** References begin anew with every session. */
const idOf = (order: Order): string =>
  hasOwnId(order) ? order.clientOrderId : routeIdentity(order.frontId, order.sessionId, order.orderRef);

/** The gateway parts automatic orders and gives the parts ids of its own. */
const partsOf = ({ closeItems, openItem }: AutoParent): string[] =>
  // One that has not been sent yet has none.
  [...closeItems, openItem].flatMap(({ clientOrderId }) => clientOrderId || []);

const childrenOf = (parentIds: ReadonlySet<string>, { autoParents }: TradingState): string[] =>
  [...parentIds].flatMap((id) => (autoParents[id] ? partsOf(autoParents[id]) : []));
