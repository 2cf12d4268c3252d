import type { Order } from '@/ctp-trading/records/order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import type { TradingEventEmitter } from '../events/trading-events';

/**
 * Orders that have left but have no number of the exchange yet, without which nothing can be cancelled. Whoever cancels
 * all orders means these, too: each is cancelled as soon as it is reported.
 */
export class UnreportedOrders {
  private readonly store: TradingStore;
  private readonly cancel: (order: Order) => void;
  /** By the ids that the client gave them, or their automatic parent. */
  private readonly unreported = new Set<string>();
  private readonly unwanted = new Set<string>();
  /** Each is cancelled once. */
  private readonly cancelled = new Set<string>();
  private readonly undo: readonly (() => void)[];

  constructor(emitter: TradingEventEmitter, store: TradingStore, cancel: (order: Order) => void) {
    this.store = store;
    this.cancel = cancel;
    this.undo = [
      emitter.on('newOrderSent', ({ ids }) => {
        for (const id of ids.filter(Boolean)) this.unreported.add(id);
      }),
      emitter.on('allOrdersCancelled', () => this.giveUpUnreported()),
      emitter.on('orderUpdated', ({ order }) => {
        if (order.orderSysId) this.unreported.delete(order.clientOrderId);
        this.cancelUnwanted([order]);
      }),
      emitter.on('autoParentUpdated', () => this.cancelUnwanted(store.getState().orders)),
    ];
  }

  /** The user leaves the session, and with it all that belongs to it. */
  reset(): void {
    this.unreported.clear();
    this.unwanted.clear();
    this.cancelled.clear();
  }

  dispose(): void {
    for (const remove of this.undo) remove();
  }

  private giveUpUnreported(): void {
    for (const id of this.unreported) this.unwanted.add(id);
    this.unreported.clear();
    for (const { orderSysId, clientOrderId } of this.store.getState().orders) {
      if (!orderSysId && clientOrderId) this.unwanted.add(clientOrderId);
    }
  }

  private cancelUnwanted(orders: readonly Order[]): void {
    if (this.unwanted.size === 0) return;
    const ids = new Set([...this.unwanted, ...childrenOf(this.unwanted, this.store.getState())]);
    for (const order of orders) {
      const { clientOrderId, orderSysId, status } = order;
      if (!orderSysId || !ids.has(clientOrderId) || this.cancelled.has(clientOrderId)) continue;
      if (!isWorkingOrderStatus(status)) continue;
      try {
        this.cancel(order);
        this.cancelled.add(clientOrderId);
      } catch {
        // The link has just broken: the next one reports the order again.
      }
    }
  }
}

/** The gateway parts automatic orders and gives the parts ids of its own. */
function childrenOf(parentIds: ReadonlySet<string>, { autoParents }: TradingState): string[] {
  return [...parentIds].flatMap((id) => {
    const parent = autoParents[id];
    return parent ? [...parent.closeItems, parent.openItem].map(({ clientOrderId }) => clientOrderId) : [];
  });
}
