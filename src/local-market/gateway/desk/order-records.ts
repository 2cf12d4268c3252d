import type { AccountStore } from '../account/account-store';
import { bookFill, type Fill } from '../exchange/book-fill';
import { isSameOrder, type Order, type Trade } from '../exchange/order';
import { NO_ORDERS, type OrderCounts } from '../exchange/order-counts';

export interface OrderReports {
  order(order: Order): void;
  trade(trade: Trade): void;
  /** The exchange has not let an order go. */
  cancelRejected(order: Order, message: string): void;
}

interface RecordsContext {
  readonly now: () => number;
  readonly tradingDay: () => string;
  readonly store: AccountStore;
  readonly reports: OrderReports;
}

/** Writes down what becomes of orders, and tells the client. */
export class OrderRecords {
  readonly #context: RecordsContext;

  constructor(context: RecordsContext) {
    this.#context = context;
  }

  add(terms: Omit<Order, 'sysId' | 'orderRef' | 'tradingDay' | 'insertedAt' | 'updatedAt'>): Order {
    const { now, tradingDay, store, reports } = this.#context;
    const { orders } = store.current;
    const times = { tradingDay: tradingDay(), insertedAt: now(), updatedAt: now() };
    // An exchange's first order of the day is number 1 again; the front's own references go on.
    const before = orders.findLast(({ exchange }) => exchange === terms.exchange);
    const sysId = String(Number(before?.sysId ?? 0) + 1);
    const order = { ...terms, ...times, sysId, orderRef: String(store.nextNumber()) };
    store.update({ orders: [...orders, order] });
    this.count(order.contractId, 'orders');
    reports.order(order);
    return order;
  }

  change(order: Order, changes: Partial<Order>): Order {
    const changed = { ...order, ...changes, updatedAt: this.#context.now() };
    this.replace(changed);
    this.#context.reports.order(changed);
    return changed;
  }

  /** Without a word to the client. */
  replace(changed: Order): void {
    const { store } = this.#context;
    const { orders } = store.current;
    store.update({ orders: orders.map((order) => (isSameOrder(order, changed) ? changed : order)) });
  }

  addTrade(order: Order, fill: Fill): void {
    const { now, tradingDay, store, reports } = this.#context;
    const number = store.nextNumber();
    const { current } = store;
    const { contract, ...terms } = fill;
    const spreadId = order.contractId === contract.id ? undefined : order.contractId;
    const { holdings, ledger, ...results } = bookFill(
      current.holdings,
      current.ledger,
      { ...fill, spreadId },
      number,
    );
    const trade: Trade = {
      ...terms,
      ...results,
      tradeId: String(1 + current.trades.filter(({ exchange }) => exchange === contract.exchange).length),
      orderSysId: order.sysId,
      contractId: contract.id,
      exchange: contract.exchange,
      tradingDay: tradingDay(),
      time: now(),
    };
    store.update({ holdings, ledger, trades: [...current.trades, trade] });
    reports.trade(trade);
  }

  count(contractId: string, event: keyof OrderCounts): void {
    const { store } = this.#context;
    const { orderCounts } = store.current;
    const counts = orderCounts[contractId] ?? NO_ORDERS;
    store.update({
      orderCounts: { ...orderCounts, [contractId]: { ...counts, [event]: counts[event] + 1 } },
    });
  }
}
