import { expect, it } from 'vitest';
import { sampleOrder, sampleTrade } from '../testing/sample-records';
import type { OrderStatus } from '../vocabulary/order-status';
import { TradingStore } from './trading-store';

const STATUSES: readonly OrderStatus[] = ['SUBMITTED', 'PART_FILLED', 'FILLED', 'CANCELED', 'UNKNOWN'];

/** Few numbers and references, so that reports meet each other in every way. */
function createReports(seed: number) {
  let state = seed * 7919 + 1;
  const below = (limit: number) => {
    state = (state * 48_271) % 2_147_483_647;
    return state % limit;
  };
  const listOf = <T>(length: number, create: () => T) => Array.from({ length }, create);
  const order = () => {
    const [number, orderRef, sessionId] = [below(6), below(4) ? String(below(6)) : '', below(2)];
    const orderSysId = below(3) ? String(number) : '';
    return sampleOrder({
      orderSysId,
      orderRef,
      sessionId,
      orderId: orderSysId || `1|${sessionId}|${orderRef}`,
      clientOrderId: below(2) ? `c${number}` : '',
      exchangeId: ['SHFE', 'DCE', ''][below(3)]!,
      volumeTraded: below(3),
      status: STATUSES[below(5)]!,
    });
  };
  const trade = () =>
    sampleTrade({
      tradeKey: String(below(6)),
      orderSysId: String(below(3)),
      volume: 1 + below(3),
      commission: below(2),
      commissionAvailable: below(2) === 0,
    });
  return { orders: listOf(12, order), trades: listOf(12, trade) };
}

it('takes the rows of an answer all at once to the same end as one after another', () => {
  for (let seed = 0; seed < 200; seed += 1) {
    const { orders, trades } = createReports(seed);
    const [single, whole] = [new TradingStore(), new TradingStore()];
    for (const order of orders) single.upsertOrder(order);
    for (const trade of trades) single.addTrade(trade);
    for (const part of [orders.slice(0, 4), orders.slice(4)]) whole.upsertOrders(part);
    for (const part of [trades.slice(0, 4), trades.slice(4)]) whole.addTrades(part);
    expect(whole.getState(), `seed ${seed}`).toEqual(single.getState());
  }
});
