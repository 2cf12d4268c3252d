import type { Order } from '@/ctp-trading/records/order';
import type { Trade } from '@/ctp-trading/records/trade';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { TradingStore } from '@/ctp-trading/state/trading-store';

export interface TradeOrderPrice {
  /** A combination, where the trade is one of its legs'. */
  readonly instrumentId: string;
  readonly price: number;
  readonly orderTime: string;
}

/** By exchange and number of the order: numbers are unique within an exchange only. */
export type TradeOrderPriceIndex = ReadonlyMap<string, TradeOrderPrice>;

type Numbered = Pick<Trade, 'exchangeId' | 'orderSysId'>;
type OrderPriceFields = Numbered & Pick<Order, 'instrumentId' | 'price' | 'orderTime'>;

const keyOf = (exchangeId: string, orderSysId: string) => `${exchangeId}|${orderSysId.trim()}`;
const EMPTY: TradeOrderPriceIndex = new Map();

/** The former index as long as no order's number, price or time has changed, and its records where it is another. */
export function reuseTradeOrderPriceIndex(
  orders: readonly OrderPriceFields[],
  previous: TradeOrderPriceIndex,
): TradeOrderPriceIndex {
  const index = new Map<string, TradeOrderPrice>();
  let isSame = true;
  for (const { exchangeId, orderSysId, instrumentId, price, orderTime } of orders) {
    if (!orderSysId.trim()) continue;
    const key = keyOf(exchangeId, orderSysId);
    const known = previous.get(key);
    const isKnown = known?.price === price && known.orderTime === orderTime;
    index.set(key, isKnown ? known : { instrumentId, price, orderTime });
    isSame &&= isKnown;
  }
  return isSame && index.size === previous.size ? previous : index;
}

/** Some reports leave the exchange out. */
export const findTradeOrderPrice = (index: TradeOrderPriceIndex, { exchangeId, orderSysId }: Numbered) =>
  index.get(keyOf(exchangeId, orderSysId)) ?? index.get(keyOf('', orderSysId));

const selectors = new WeakMap<TradingStore, (state: TradingState) => TradeOrderPriceIndex>();

export function tradeOrderPriceSelector(store: TradingStore): (state: TradingState) => TradeOrderPriceIndex {
  const known = selectors.get(store);
  if (known) return known;
  let index = EMPTY;
  let orders: readonly Order[] | undefined;
  const select = (state: TradingState) => {
    if (state.orders !== orders) index = reuseTradeOrderPriceIndex(state.orders, index);
    orders = state.orders;
    return index;
  };
  selectors.set(store, select);
  return select;
}
