import { describe, expect, it, vi } from 'vitest';
import type { ConditionalOrder } from '../records/conditional-order';
import { positionKey } from '../records/position';
import { findOrderTradeSummary } from '../records/trade';
import { sampleInstrument, sampleOrder, samplePosition, sampleTrade } from '../testing/sample-records';
import { DEFAULT_TRADING_STATE, type TradingStatePatch } from './trading-state';
import { TradingStore } from './trading-store';

function watchedStore(initialState: TradingStatePatch = {}) {
  const store = new TradingStore({ initialState });
  const patches: TradingStatePatch[] = [];
  store.subscribe((_state, patch) => patches.push(patch));
  return { store, patches };
}

describe('telling the listeners', () => {
  it('goes on after a listener that throws, and logs it once', () => {
    const logger = { error: vi.fn() };
    const store = new TradingStore({ logger });
    const second = vi.fn();
    store.subscribe(() => {
      throw new Error('boom');
    });
    store.subscribe(second);
    store.updateWSStatus('connected');
    expect(second).toHaveBeenCalledWith(store.getState(), {
      wsStatus: 'connected',
      statusMessage: '',
      statusCode: 'none',
    });
    expect(logger.error).toHaveBeenCalledTimes(1);
  });

  it('finishes a nested change first, then hands the newer state to the later listeners', () => {
    const store = new TradingStore();
    const seen: [string, string][] = [];
    store.subscribe((state) => {
      if (state.tradingDay === '20260105') store.updateTradingDay('20260106');
    });
    store.subscribe((state, patch) => seen.push([state.tradingDay, patch.tradingDay ?? '']));
    store.updateTradingDay('20260105');
    expect(seen).toEqual([
      ['20260106', '20260106'],
      ['20260106', '20260105'],
    ]);
  });

  it('publishes nothing for repeats', () => {
    const order = sampleOrder();
    const instrument = sampleInstrument();
    const position = samplePosition();
    const { store, patches } = watchedStore({
      orders: [order],
      instruments: [instrument],
      positions: { a: position },
    });
    store.updateAccount({});
    store.updateAccount({ balance: 0 });
    store.updateInstrumentCatalogStatus({ loading: false });
    store.updateFrontConnection({ traderConnected: undefined, mdConnected: '1' });
    store.mergeInstrumentsById([]);
    store.mergeInstrumentsById([{ ...instrument }]);
    store.commitPositionsSnapshot({ a: { ...position } });
    store.replaceConditionalOrders([]);
    const commit = store.upsertOrder({ ...order, queryGeneration: 9, orderLifecycle: 'ENDED' });
    expect(commit).toEqual({ current: order, previous: order, changed: false });
    expect(patches).toEqual([]);
    expect(store.getState().orders[0]).toBe(order);
  });
});

it('completes positions that the counter reports without their exchange, whichever comes first', () => {
  const store = new TradingStore();
  const exchanges = () => Object.values(store.getState().positions).map(({ exchangeId }) => exchangeId);
  store.commitPositionsSnapshot({ a: samplePosition({ exchangeId: '' }) });
  store.updateInstruments([sampleInstrument()]);
  expect(exchanges()).toEqual(['SHFE']);
  store.commitPositionsSnapshot({ a: samplePosition({ exchangeId: '', position: 8 }) });
  expect(exchanges()).toEqual(['SHFE']);
});

describe('resetting', () => {
  it('clears what belongs to the session and keeps the link', () => {
    const kept: TradingStatePatch = {
      wsStatus: 'connected',
      statusMessage: 'x',
      tradingDay: '20260105',
      traderFrontConnected: true,
      sites: [{ siteId: '1', siteName: 'a', brokerId: 'b', isCurrent: true }],
    };
    const { store, patches } = watchedStore({ ...kept, orders: [sampleOrder()], isLoggedIn: true });
    store.resetTradingSession();
    expect(store.getState()).toEqual({ ...DEFAULT_TRADING_STATE, ...kept });
    expect(patches[0]).toMatchObject({ reversePositionTasks: [], orders: [] });
    expect(patches[0]).not.toHaveProperty('execOrders');

    store.reset();
    expect(store.getState()).toEqual(DEFAULT_TRADING_STATE);
    expect(patches[1]).toEqual(DEFAULT_TRADING_STATE);
  });
});

describe('orders', () => {
  const routeOnly = { orderSysId: '', orderSysIdRaw: '', orderId: '1|1000|7' };

  it.each([
    ['by system id', {}, { orderRef: 'other', sessionId: 2 }, true],
    ['by route while it has no system id', routeOnly, {}, true],
    ['by route when the report has no system id', {}, routeOnly, true],
    ['not by route when both system ids are known', {}, { orderSysId: '102' }, false],
    ['not in another session', routeOnly, { sessionId: 2 }, false],
    ['not by an empty reference', { ...routeOnly, orderRef: '', clientOrderId: '' }, { orderRef: '' }, false],
    ['not on another exchange with the same system id', {}, { exchangeId: 'DCE', sessionId: 2 }, false],
    ['by system id when the report names no exchange', {}, { exchangeId: '', sessionId: 2 }, true],
  ])('are matched %s', (_case, stored, incoming, matches) => {
    const store = new TradingStore({ initialState: { orders: [sampleOrder(stored)] } });
    const commit = store.upsertOrder(sampleOrder({ ...incoming, volumeTraded: 2 }));
    expect(commit.changed).toBe(true);
    expect(commit.previous !== undefined).toBe(matches);
    expect(store.getState().orders).toHaveLength(matches ? 1 : 2);
    expect(store.getState().orders[0]).toBe(commit.current);
  });

  it.each([
    ['keeps ours when the report repeats the reference', 'ours', '7', 'ours'],
    ['keeps ours when the report has none', 'ours', '', 'ours'],
    ['takes another id', 'ours', 'theirs', 'theirs'],
    ['takes the first one known', '', '7', '7'],
  ])('%s as client order id', (_case, stored, incoming, kept) => {
    const store = new TradingStore({ initialState: { orders: [sampleOrder({ clientOrderId: stored })] } });
    expect(store.upsertOrder(sampleOrder({ clientOrderId: incoming })).current.clientOrderId).toBe(kept);
  });

  it('does not take a conditional order that differs in its filled volume only', () => {
    const order = { conditionalId: 'c1', volumeTraded: 1 } as ConditionalOrder;
    const { store, patches } = watchedStore({ conditionalOrders: [order] });
    expect(store.upsertConditionalOrder({ ...order, volumeTraded: 2 })).toBe(order);
    expect(patches).toEqual([]);
  });
});

describe('positions', () => {
  it('publishes a snapshot that lacks a position and keeps the equal records themselves', () => {
    const long = samplePosition();
    const short = samplePosition({ posDirection: 'SHORT' });
    const keys = [positionKey('rb2610', 'LONG', ''), positionKey('rb2610', 'SHORT', 'SPECULATION')] as const;
    expect(keys[0]).toBe('rb2610-LONG-SPECULATION');
    const { store, patches } = watchedStore({ positions: { [keys[0]]: long, [keys[1]]: short } });
    store.commitPositionsSnapshot({ [keys[0]]: { ...long } });
    expect(patches).toEqual([{ positions: { [keys[0]]: long } }]);
    expect(store.getState().positions[keys[0]]).toBe(long);
  });
});

describe('trades', () => {
  it('adds up the fills of an order once', () => {
    const { store } = watchedStore();
    store.addTrade(sampleTrade({ tradeKey: 'a', price: 100, volume: 2, commission: 5 }));
    store.addTrade(sampleTrade({ tradeKey: 'b', price: 110, volume: 3 }));
    store.addTrade(sampleTrade({ tradeKey: 'c', orderSysId: '' }));
    store.addTrade(sampleTrade({ tradeKey: 'd', exchangeId: 'DCE', price: 1 }));
    const summaries = store.getState().orderTradeSummaries;
    expect(findOrderTradeSummary(summaries, sampleOrder())).toEqual({
      totalAmount: 530,
      totalVolume: 5,
      averagePrice: 106,
    });

    store.addTrade(
      sampleTrade({ tradeKey: 'a', price: 100, volume: 2, commission: 0, commissionAvailable: false }),
    );
    const { trades, orderTradeSummaries } = store.getState();
    expect(trades.map((trade) => [trade.tradeKey, trade.commission])).toEqual([
      ['a', 5],
      ['d', 0],
      ['c', 0],
      ['b', 0],
    ]);
    expect(orderTradeSummaries).toBe(summaries);
    // Windows are told of changed records only.
    store.addTrade(sampleTrade({ tradeKey: 'b', price: 110, volume: 3 }));
    expect(store.getState().trades[0]).toBe(trades[3]);
  });

  it('prices a combination by the difference of its legs, in which it is filled', () => {
    const { store } = watchedStore();
    const order = sampleOrder({ exchangeId: 'DCE', instrumentId: 'SP m2609&m2701' });
    const fills = [
      ['m2609', 3000, 2],
      ['m2701', 2980, 2],
      ['m2609', 3003, 1],
      ['m2701', 2986, 1],
    ] as const;
    const averages = fills.map(([instrumentId, price, volume], index) => {
      const { exchangeId, orderSysId } = order;
      const fill = { tradeKey: `${index}`, exchangeId, orderSysId, instrumentId, price, volume };
      store.addTrade(sampleTrade(fill));
      return findOrderTradeSummary(store.getState().orderTradeSummaries, order)?.averagePrice;
    });
    expect([averages[0], averages[1], averages[3]]).toEqual([undefined, 20, 19]);
  });

  it('keeps each value that only the earlier report had', () => {
    const { store } = watchedStore();
    store.addTrade(
      sampleTrade({
        closeProfit: 9,
        closeTodayVolume: 1,
        closeYesterdayVolume: 2,
        closeSplitAvailable: true,
      }),
    );
    store.addTrade(sampleTrade({ closeProfit: 8, closeSplitAvailable: false }));
    expect(store.getState().trades).toEqual([
      sampleTrade({
        closeProfit: 8,
        closeTodayVolume: 1,
        closeYesterdayVolume: 2,
        closeSplitAvailable: true,
      }),
    ]);
  });
});

describe('instruments and thresholds', () => {
  it('replaces known instruments where they stand and appends new ones', () => {
    const first = sampleInstrument();
    const second = sampleInstrument({ instrumentId: 'hc2610' });
    const { store } = watchedStore({ instruments: [first, second] });
    const changed = { ...first, priceTick: 5 };
    const added = sampleInstrument({ instrumentId: 'au2612' });
    store.mergeInstrumentsById([added, changed]);
    expect(store.getState().instruments).toEqual([changed, second, added]);
  });

  it('drops an instrument with its last threshold', () => {
    const { store, patches } = watchedStore();
    store.updateInstrumentThresholdCache('rb2610', 'order_count', '>=', 100);
    store.updateInstrumentThresholdCache('rb2610', 'cancel_count', '>', 50);
    store.removeInstrumentThresholdCache('rb2610', 'order_count');
    const left = { rb2610: { cancel_count: { op: '>', threshold: 50 } } };
    expect(store.getState().instrumentThresholdCache).toEqual(left);
    store.removeInstrumentThresholdCache('rb2610', 'cancel_count');
    store.removeInstrumentThresholdCache('rb2610', 'cancel_count');
    expect(store.getState().instrumentThresholdCache).toEqual({});
    expect(patches).toHaveLength(5);
  });
});
