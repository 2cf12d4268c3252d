import { bench, describe } from 'vitest';
import { sampleInstrument, sampleOrder, sampleTrade } from '../testing/sample-records';
import { TradingStore } from './trading-store';

const MANY = 10_000;
const ids = Array.from({ length: MANY }, (_, index) => String(100_000 + index));
const orders = ids.map((id) => sampleOrder({ orderId: id, orderSysId: id, orderRef: id }));
const trades = ids.map((id) => sampleTrade({ tradeKey: `SHFE|rb2610|${id}|1`, orderSysId: id }));
const instruments = Array.from({ length: 3 * MANY }, (_, index) =>
  sampleInstrument({ instrumentId: `rb${index}` }),
);

describe('a day with ten thousand orders and trades', () => {
  const store = new TradingStore({ initialState: { orders } });
  for (const trade of trades) store.addTrade(trade);
  let count = 0;

  bench('one changed order, the oldest', () => {
    count += 1;
    store.upsertOrder({ ...orders[MANY - 1]!, volumeTraded: count });
  });

  bench('one new trade', () => {
    count += 1;
    store.addTrade(sampleTrade({ tradeKey: `new-${count}`, orderSysId: '100000' }));
  });
});

describe('the orders and trades of a day at a login', () => {
  for (const count of [500, MANY]) {
    bench(`${count} of each`, () => {
      const store = new TradingStore();
      store.upsertOrders(orders.slice(0, count));
      store.addTrades(trades.slice(0, count));
    });
  }
});

describe('the whole instrument catalogue', () => {
  bench('thirty thousand instruments merged again', () => {
    const store = new TradingStore({ initialState: { instruments } });
    store.mergeInstrumentsById(instruments.map((instrument) => ({ ...instrument })));
  });
});
