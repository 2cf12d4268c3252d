import { hasEnded, type Order } from '@/ctp-trading/records/order';
import { routeIdentity } from '@/ctp-trading/records/order-route';
import type { CancelOrderInput } from '@/ctp-trading/requests/change-order';
import { ORDER_CANCEL_UNKNOWN } from '@/ctp-trading/requests/place-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { isOrderCancelContext } from '@/ctp-trading/vocabulary/order-error-contexts';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import { findOrderBySysId } from '../client/find-order';
import type { OrderFailure, TradingEventEmitter } from '../events/trading-event-emitter';

/** Refusals of a session that is still being restored. */
const NOT_YET: readonly string[] = ['TRADER_NOT_READY', 'NOT_LOGGED_IN'];
/** A cancel may be lost again; whoever loses it this often will not take it, and the trader has been told. */
const MOST_CANCELS = 3;

interface Cancel {
  readonly isOut: boolean;
  readonly count: number;
}

const NOT_SENT: Cancel = { isOut: false, count: 0 };

/**
 * The orders that the trader has cancelled, until each has ended or the exchange has refused its cancel. A link that
 * breaks swallows cancels; and some that "cancel all" means have no number of the exchange yet, without which nothing
 * can be cancelled.
 */
export class UnwantedOrders {
  readonly #store: TradingStore;
  readonly #cancel: (order: Order) => void;
  /** Sent and not reported yet, by the ids that the client gave them, or their automatic parent. */
  readonly #unreported = new Set<string>();
  /** Unwanted ones, by the same ids. */
  readonly #awaited = new Set<string>();
  /** Those of them that have been reported since. */
  readonly #reported = new Set<string>();
  readonly #cancels = new Map<string, Cancel>();
  /** Whose orders they are, and of which day; empty before the first login. */
  #session = '';
  /** The list of orders is still to come: whatever it brings is unwanted. */
  #meansAll = false;
  readonly #undo: readonly (() => void)[];

  constructor(emitter: TradingEventEmitter, store: TradingStore, cancel: (order: Order) => void) {
    this.#store = store;
    this.#cancel = cancel;
    const cancelAll = () => this.#cancelUnwanted(store.getState().orders);
    this.#undo = [
      emitter.on('newOrderSent', ({ ids }) => {
        for (const id of ids.filter(Boolean)) this.#unreported.add(id);
      }),
      emitter.on('allOrdersCancelled', () => this.#giveUpAll()),
      emitter.on('orderRequestSent', ({ operation, orderDetail }) => {
        const key = this.#findKey(orderDetail);
        const cancel = this.#cancels.get(key);
        if (operation === 'cancel' && cancel)
          this.#cancels.set(key, { isOut: true, count: cancel.count + 1 });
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
      emitter.on('autoParentUpdated', cancelAll),
      emitter.on('ordersQueried', cancelAll),
      emitter.on('bootstrapCompleted', () => {
        this.#takeSession();
        cancelAll();
      }),
    ];
  }

  /** Without one there is nothing to cancel, now or later. */
  get hasSession(): boolean {
    return this.#session !== '';
  }

  /** Its cancel has left. One that only makes room for another order is not followed: the trader still wants that. */
  follow({ orderSysId, exchangeId = '' }: CancelOrderInput): void {
    const order = findOrderBySysId(this.#store.getState().orders, orderSysId, exchangeId);
    if (order && isWorkingOrderStatus(order.status))
      this.#cancels.set(keyOf(order), { isOut: true, count: 1 });
  }

  /** The user leaves the session, and with it all that belongs to it. */
  reset(): void {
    this.#session = '';
    this.#meansAll = false;
    for (const ids of [this.#unreported, this.#awaited, this.#reported, this.#cancels]) ids.clear();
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
    if (this.#meansAll) this.#giveUpAll();
  }

  #giveUpAll(): void {
    this.#meansAll = this.hasSession && !this.#store.getState().isLoggedIn;
    for (const id of this.#unreported) this.#awaited.add(id);
    this.#unreported.clear();
    for (const order of this.#store.getState().orders) {
      if (hasEnded(order)) continue;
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
    const { isLoggedIn, isInitializing } = this.#store.getState();
    for (const order of orders) {
      const key = keyOf(order);
      const cancel = this.#cancels.get(key);
      if (!cancel) continue;
      // The first reports of an order, even with its number, do not say yet that it works.
      if (hasEnded(order)) this.#cancels.delete(key);
      else if (isWorkingOrderStatus(order.status) && !cancel.isOut && isLoggedIn && !isInitializing) {
        this.#send(order);
      }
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
      this.#cancel(order);
    } catch {
      // The link has just broken: the next one reports the order again.
    }
  }

  #takeFailure({ context, errorCode = '', orderDetail }: OrderFailure): void {
    if (!orderDetail || !isOrderCancelContext(context)) return;
    const key = this.#findKey(orderDetail);
    const cancel = this.#cancels.get(key);
    if (!cancel) return;
    const isLost = errorCode === ORDER_CANCEL_UNKNOWN && cancel.count < MOST_CANCELS;
    if (isLost || NOT_YET.includes(String(errorCode))) {
      this.#cancels.set(key, { ...cancel, isOut: false });
      if (isLost) this.#cancelUnwanted(this.#store.getState().orders);
    } else {
      // The trader knows, and decides anew.
      this.#cancels.delete(key);
    }
  }

  /** Also of an order that is not listed while its session is away. */
  #findKey({ orderSysId, exchangeId }: Numbered): string {
    const order = findOrderBySysId(this.#store.getState().orders, orderSysId, exchangeId);
    return keyOf(order ?? { orderSysId: orderSysId.trim(), exchangeId });
  }
}

type Numbered = Pick<Order, 'orderSysId' | 'exchangeId'>;

const keyOf = ({ exchangeId, orderSysId }: Numbered) => `${exchangeId}|${orderSysId}`;

/** Orders of other terminals have no id of ours, and their references begin anew with every session. */
function idOf({ clientOrderId, orderRef, frontId, sessionId }: Order): string {
  const isOwnId = clientOrderId !== '' && clientOrderId !== orderRef;
  return isOwnId ? clientOrderId : routeIdentity(frontId, sessionId, orderRef);
}

/** The gateway parts automatic orders and gives the parts ids of its own. */
function childrenOf(parentIds: ReadonlySet<string>, { autoParents }: TradingState): string[] {
  return [...parentIds].flatMap((id) => {
    const parent = autoParents[id];
    const parts = parent ? [...parent.closeItems, parent.openItem] : [];
    // One that has not been sent yet has none.
    return parts.flatMap(({ clientOrderId }) => clientOrderId || []);
  });
}
