/*
 * Finds an order's price and time by its system id, and keeps handing out the same map while these
 * stay the same. Each store has one selector with its own memory, so all its readers share one
 * index. A new orders array is first noticed by reference, then compared by content, and only a
 * real change builds a new map.
 */
import type { Order } from '@/ctp-trading/records/order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { TradingStore } from '@/ctp-trading/state/trading-store';

export interface TradeOrderPrice {
  readonly price: number | null;
  readonly orderTime: string;
}

/** By the order's system id, as it is and as the exchange pads it. */
export type TradeOrderPriceIndex = ReadonlyMap<string, TradeOrderPrice>;

type OrderPriceFields = Pick<Order, 'orderSysId' | 'orderSysIdRaw'> &
  Partial<Pick<Order, 'price' | 'orderTime'>>;

interface IndexMemo {
  readonly key: string;
  readonly index: TradeOrderPriceIndex;
}

/**
 * No orders also give an empty key, so a store without orders keeps this map.
 */
const EMPTY: IndexMemo = { key: '', index: new Map() };

/** The former index as long as no order's ids, price or time have changed. */
export function reuseTradeOrderPriceIndex(
  orders: readonly OrderPriceFields[],
  previousKey: string,
  previousIndex: TradeOrderPriceIndex,
): IndexMemo {
  // Sorting makes the key independent of the orders' sequence. The separators keep neighbouring
  // fields apart, so that ab and c don't look like a and bc.
  const key = orders
    .map((order) => [order.orderSysId, order.orderSysIdRaw, order.price, order.orderTime].join('\0'))
    .sort()
    .join('\n');
  if (key === previousKey) return { key, index: previousIndex };
  const index = new Map<string, TradeOrderPrice>();
  for (const { orderSysId, orderSysIdRaw, price = null, orderTime = '' } of orders) {
    // The raw id is entered without its outer blanks. An empty id gets no entry, and of two orders
    // with the same id the later one wins.
    for (const id of [orderSysId, orderSysIdRaw.trim()]) {
      if (id) index.set(id, { price, orderTime });
    }
  }
  return { key, index };
}

/**
 * Held weakly, so an entry here doesn't keep a store alive.
 */
const selectors = new WeakMap<TradingStore, (state: TradingState) => TradeOrderPriceIndex>();

export function tradeOrderPriceSelector(store: TradingStore): (state: TradingState) => TradeOrderPriceIndex {
  const known = selectors.get(store);
  if (known) return known;
  let memo = EMPTY;
  let orders: readonly Order[] | undefined;
  const select = (state: TradingState) => {
    if (state.orders !== orders) memo = reuseTradeOrderPriceIndex(state.orders, memo.key, memo.index);
    // Must follow the comparison above, which needs the array of the former call.
    orders = state.orders;
    return memo.index;
  };
  selectors.set(store, select);
  return select;
}
