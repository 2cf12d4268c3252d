import { expect, it, vi } from 'vitest';
import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import type { Order } from '@/ctp-trading/records/order';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import { sampleInstrument, sampleOrder, samplePosition } from '@/ctp-trading/testing/sample-records';
import { StopOrderWatch } from './stop-order-watch';

const stop = (fields: Partial<ConditionalOrder> = {}) =>
  ({
    conditionalId: 'a',
    instrumentId: 'rb2610',
    side: 'SELL_STP',
    volume: 2,
    status: 'WAITING',
    statusMsg: '',
    ...fields,
  }) as ConditionalOrder;
const LOGIN = { isUnattended: true, account: { siteId: 's', userId: '1' } };
const sent = stop({ status: 'TRIGGERED', clientOrderId: 'stop-1' });
const refusedOrder = sampleOrder({
  clientOrderId: 'stop-1',
  volume: 2,
  status: 'CANCELED',
  statusMsg: '报单被拒绝',
});
const refused = stop({ status: 'REJECTED', errorMsg: '可平数量不足' });

it.each<[string, (store: TradingStore) => void, string[]]>([
  ['is refused', (store) => store.upsertConditionalOrder(refused), ['rb2610 卖 2手：可平数量不足']],
  [
    'is refused while the session is away',
    (store) => {
      store.resetTradingSession();
      store.replaceConditionalOrders([refused]);
      store.upsertConditionalOrder({ ...refused, updatedAt: 'later' });
    },
    ['rb2610 卖 2手：可平数量不足'],
  ],
  [
    'was being sent when the link broke',
    (store) => store.upsertConditionalOrder(stop({ status: 'RECOVERY_REQUIRED' })),
    ['rb2610 卖 2手：断线时正在报单，请先核对真实委托'],
  ],
  [
    'was sent while the session was away, and its order refused by the exchange',
    (store) => {
      store.resetTradingSession();
      store.updateLoginStatus(true, true);
      store.replaceConditionalOrders([sent]);
      store.upsertOrder(refusedOrder);
      store.updateLoginStatus(true, false);
      store.upsertOrder({ ...refusedOrder, updateTime: 'later' });
    },
    ['rb2610 卖 2手：报单被拒绝'],
  ],
  [
    'had sent a refused order before this login',
    (store) => {
      store.updateLoginStatus(true, true);
      store.replaceConditionalOrders([{ ...sent, conditionalId: 'b' }]);
      store.upsertOrder(refusedOrder);
      store.updateLoginStatus(true, false);
    },
    [],
  ],
  [
    'finds the lots of yesterday alone when another day begins',
    (store) => {
      const today = stop({ exchangeId: 'SHFE', offset: 'CLOSETODAY', hedgeFlag: '', enabled: true });
      store.replaceConditionalOrders([today]);
      store.setState({ positions: { a: samplePosition({ todayPosition: 0 }) } });
      for (const _login of [1, 2]) store.updateLoginStatus(true, false);
    },
    ['rb2610 卖 2手：当前只有 0 手可平，触发时会被拒绝，请修改条件单'],
  ],
  [
    'finds too few earlier lots while new ones are bought',
    (store) => {
      store.replaceConditionalOrders([
        stop({ exchangeId: 'SHFE', offset: 'CLOSEYESTERDAY', hedgeFlag: '', enabled: true }),
      ]);
      store.setState({ positions: { a: samplePosition({ ydPosition: 1 }) }, orders: [sampleOrder()] });
      store.updateLoginStatus(true, false);
    },
    ['rb2610 卖 2手：当前只有 1 手可平，触发时会被拒绝，请修改条件单'],
  ],
  [
    'has no position left to close at a login',
    (store) => {
      store.replaceConditionalOrders([stop({ exchangeId: 'SHFE', offset: 'CLOSE', enabled: true })]);
      store.updateLoginStatus(true, false);
    },
    ['rb2610 卖 2手：当前没有持仓，只平昨仓，今日新开的手数不受其保护'],
  ],
  ['is carried out', (store) => store.upsertConditionalOrder(stop({ status: 'TRIGGERED' })), []],
  [
    'had failed before anybody looked',
    (store) => store.upsertConditionalOrder({ ...refused, conditionalId: 'b' }),
    [],
  ],
])('tells once when a stop order %s', (_case, happen, expected) => {
  const store = new TradingStore();
  const publish = vi.fn();
  const watch = new StopOrderWatch(store, publish, LOGIN);
  store.upsertConditionalOrder(stop());
  happen(store);
  watch.dispose();
  expect(publish.mock.calls.map(([{ description }]) => description)).toEqual(expected);
});

it('tells of each stop that finds no lots, and that fails, also when two of a position read alike', () => {
  const store = new TradingStore();
  const publish = vi.fn();
  const watch = new StopOrderWatch(store, publish, LOGIN);
  const ids = ['a', 'b'].map((conditionalId) => ({ conditionalId, exchangeId: 'DCE', enabled: true }));
  store.replaceConditionalOrders(ids.map(stop));
  store.updateLoginStatus(true, false);
  store.replaceConditionalOrders(ids.map((id) => ({ ...refused, ...id })));
  watch.dispose();
  // Windows drop what comes twice.
  const told = publish.mock.calls.map(([{ title, dedupKey, description }]) => [
    title,
    dedupKey ?? description,
  ]);
  expect(told.map(([title]) => title)).toEqual(
    ['条件单仍在等待', '条件单已不再等待', '条件单触发失败'].flatMap((title) => [title, title]),
  );
  expect(new Set(told.map(([, key]) => key)).size).toBe(told.length);
});

it('tells after five seconds that the order of a stop has found no buyer, and that the rest was sold', async () => {
  vi.useFakeTimers();
  const store = new TradingStore();
  const publish = vi.fn();
  const watch = new StopOrderWatch(store, publish, LOGIN);
  const order = { clientOrderId: 'stop-1', volume: 2 };
  const trigger = (conditionalId: string, clientOrderId: string) => {
    store.upsertConditionalOrder(stop({ conditionalId }));
    store.upsertOrder(
      sampleOrder({
        ...order,
        clientOrderId,
        orderId: clientOrderId,
        orderSysId: clientOrderId,
        orderRef: clientOrderId.slice(-1),
      }),
    );
    store.upsertConditionalOrder({ ...sent, conditionalId, clientOrderId });
  };
  trigger('a', 'stop-1');
  trigger('b', 'stop-2');
  trigger('c', 'stop-3');
  store.upsertOrder({
    ...store.getState().orders.find(({ clientOrderId }) => clientOrderId === 'stop-2')!,
    volumeTraded: 2,
    status: 'FILLED',
  });
  vi.advanceTimersByTime(4999);
  expect(publish).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(publish.mock.calls.map(([{ title, description }]) => `${title} ${description}`)).toEqual([
    '条件单已触发但未成交 rb2610 卖 2手：委托 stop-1 尚有 2 手未成交',
    '条件单已触发但未成交 rb2610 卖 2手：委托 stop-3 尚有 2 手未成交',
  ]);

  const [cancelled, , waiting] = store.getState().orders as [Order, Order, Order];
  publish.mockClear();
  store.upsertOrder({ ...waiting, volumeTraded: 1, status: 'PART_FILLED' });
  // The order works on without stop and session, and the notice stands.
  watch.reset();
  store.replaceConditionalOrders([]);
  store.upsertOrder({ ...waiting, volumeTraded: 2, status: 'FILLED' });
  store.upsertOrder({ ...waiting, volumeTraded: 2, status: 'FILLED', statusMsg: '全部成交' });
  store.upsertOrder({ ...cancelled, volumeTraded: 1, status: 'CANCELED' });
  const told = publish.mock.calls.map(([{ id, title, description, stays }]) => [
    id,
    title,
    description,
    stays,
  ]);
  expect(told).toEqual([
    ['stop-order:a', '条件单已触发但未成交', 'rb2610 卖 2手：委托 stop-1 尚有 1 手未成交', 'until-closed'],
    ['stop-order:a', '条件单已成交', 'rb2610 卖 2手：委托 stop-1 已全部成交', undefined],
    ['stop-order:c', '条件单未全部成交', 'rb2610 卖 2手：委托 stop-3 已结束，1 手未成交', undefined],
  ]);
  // Whoever has closed the notice is left in peace.
  expect(publish.mock.calls.every(([{ corrects, sound }]) => corrects && !sound)).toBe(true);
  watch.dispose();
  vi.useRealTimers();
});

it('tells of a stop without a buyer also when the session has been lost in these five seconds', () => {
  vi.useFakeTimers();
  const store = new TradingStore();
  const publish = vi.fn();
  const watch = new StopOrderWatch(store, publish, LOGIN);
  const orders = [sampleOrder({ clientOrderId: 'stop-1', volume: 2 })];
  store.upsertConditionalOrder(stop());
  store.upsertConditionalOrder(sent);
  store.setState({ orders });
  store.resetTradingSession();
  vi.advanceTimersByTime(10_000);
  store.setState({ orders });
  store.updateLoginStatus(true, false);
  vi.advanceTimersByTime(10_000);
  watch.dispose();
  vi.useRealTimers();
  expect(publish.mock.calls.map(([{ title }]) => title)).toEqual(['条件单已触发但未成交']);
});

it('says in the place of its warning that a stop was repaired, and nothing of contracts that have ended', () => {
  const store = new TradingStore();
  const publish = vi.fn();
  const watch = new StopOrderWatch(store, publish, LOGIN);
  const short = stop({ exchangeId: 'SHFE', offset: 'CLOSETODAY', hedgeFlag: '', enabled: true });
  store.setState({ positions: { a: samplePosition({ position: 2, todayPosition: 0, ydPosition: 2 }) } });
  store.replaceConditionalOrders([short, { ...short, conditionalId: 'b', instrumentId: 'rb2605' }]);
  const { instrumentCatalogStatus } = store.getState();
  store.setState({
    instruments: [sampleInstrument()],
    instrumentCatalogStatus: { ...instrumentCatalogStatus, source: 'network', loading: false, stale: false },
  });
  store.updateLoginStatus(true, false);
  store.upsertConditionalOrder({ ...short, offset: 'CLOSEYESTERDAY' });
  watch.dispose();
  const notices = publish.mock.calls.map(([{ id, title, action }]) => [id, title, action?.label]);
  expect(notices).toEqual([
    ['stop-lots:a', '条件单可平不足', '改为平昨'],
    ['stop-lots:a', '条件单可平手数已足', undefined],
  ]);
});

it('tells each evening that nobody watches the stops, until their own account is logged in again', () => {
  const store = new TradingStore();
  const publish = vi.fn();
  const login = { ...LOGIN };
  const watch = new StopOrderWatch(store, publish, login);
  const askInTheEvening = (tradingDay: string) => {
    store.setState({ tradingDay, conditionalOrders: [stop({ enabled: true })] });
    for (const loading of [true, false]) store.updateSettlement({ visible: true, confirmed: false, loading });
  };
  const decline = () => {
    watch.reset();
    store.reset();
  };
  const logIn = (userId: string) => {
    Object.assign(login, { isUnattended: false, account: { siteId: 's', userId } });
    store.updateSettlement({ visible: false, confirmed: true });
    store.updateLoginStatus(true, false);
    login.isUnattended = true;
  };
  askInTheEvening('20260106');
  decline();
  logIn('2');
  logIn('1');
  askInTheEvening('20260107');
  askInTheEvening('20260108');
  logIn('1');
  watch.dispose();
  const told = publish.mock.calls.map(([notice]) => notice).filter(({ title }) => title.includes('监控'));
  const notices = told.map(({ title, description }) => `${title} ${description}`);
  const [unwatched, watched] = [
    '条件单暂不监控 1：结算单未确认，1 个条件单暂不监控',
    '条件单已恢复监控 1：结算单已确认',
  ];
  expect(notices).toEqual([unwatched, watched, unwatched, unwatched, watched]);
  expect(new Set(told.map(({ id }) => id)).size).toBe(1);
});

it.each([
  [2, { changesStop: { conditionalId: 'a', offset: 'CLOSEYESTERDAY' } }],
  [1, undefined],
])(
  'offers to let a stop for two lots of today close those of yesterday, of which there are %d',
  (lots, offer) => {
    const store = new TradingStore();
    const publish = vi.fn();
    const watch = new StopOrderWatch(store, publish, LOGIN);
    store.replaceConditionalOrders([
      stop({ exchangeId: 'SHFE', offset: 'CLOSETODAY', hedgeFlag: '', enabled: true }),
    ]);
    store.setState({
      positions: { a: samplePosition({ position: lots, todayPosition: 0, ydPosition: lots }) },
    });
    store.updateLoginStatus(true, false);
    watch.dispose();
    expect(publish.mock.calls[0]?.[0].action).toEqual(offer && expect.objectContaining(offer));
  },
);

it('promises no protection to a new position that is too small for the stop of the last one', () => {
  vi.useFakeTimers();
  const store = new TradingStore();
  const publish = vi.fn();
  const watch = new StopOrderWatch(store, publish, LOGIN);
  const hold = (position: number) =>
    store.setState({
      positions: { a: samplePosition({ position, todayPosition: position, ydPosition: 0 }) },
    });
  store.updateLoginStatus(true, false);
  hold(3);
  store.replaceConditionalOrders([stop({ exchangeId: 'DCE', hedgeFlag: '', enabled: true, volume: 3 })]);
  const opening = sampleOrder({ direction: 'LONG', offset: 'OPEN', status: 'PART_FILLED', volume: 3 });
  // These bring the stop nothing, or too little.
  store.setState({
    orders: [
      { ...opening, orderId: '1', instrumentId: 'rb2611' },
      { ...opening, orderId: '2', hedgeFlag: 'HEDGE' },
      { ...opening, orderId: '3', volume: 1 },
    ],
  });
  for (const lots of [3, 0, 1, 1, 0]) hold(lots);
  // Two more lots are on their way.
  store.setState({ orders: [opening] });
  for (const lots of [1, 2]) hold(lots);
  store.upsertOrder({ ...opening, status: 'CANCELED' });
  vi.advanceTimersByTime(10_000);
  store.upsertOrder({ ...opening, status: 'CANCELED', updateTime: 'later' });
  vi.advanceTimersByTime(10_000);
  // The rest is bought by another order, and is reported a moment after that.
  const next = { ...opening, orderId: '3', orderSysId: '3', clientOrderId: 'next' };
  store.upsertOrder(next);
  hold(1);
  store.upsertOrder({ ...next, status: 'FILLED' });
  hold(3);
  vi.advanceTimersByTime(10_000);
  // One lot is on its way, and then two are missing.
  store.upsertOrder({ ...opening, orderId: '4', orderSysId: '4', clientOrderId: 'last', volume: 1 });
  for (const lots of [2, 1]) hold(lots);
  vi.advanceTimersByTime(10_000);
  watch.dispose();
  vi.useRealTimers();
  const left = 'rb2610 卖 3手：持仓已平，会平掉以后开的同一合约';
  const sound = 'newAlertNotification';
  expect(publish.mock.calls.map(([notice]) => [notice.description, notice.sound, notice.corrects])).toEqual([
    [left, sound, undefined],
    ['rb2610 卖 3手：当前只有 1 手可平，触发时会被拒绝，请修改条件单', sound, undefined],
    [left, sound, undefined],
    ['rb2610 卖 3手：当前只有 1 手可平，开仓委托全部成交前触发会被拒绝', sound, undefined],
    ['rb2610 卖 3手：当前只有 2 手可平，开仓委托全部成交前触发会被拒绝', undefined, true],
    ['rb2610 卖 3手：当前只有 2 手可平，触发时会被拒绝，请修改条件单', sound, undefined],
    ['rb2610 卖 3手：当前只有 1 手可平，开仓委托全部成交前触发会被拒绝', undefined, true],
    ['rb2610 卖 3手：又有 3 手可平，到价会平仓', sound, undefined],
    ['rb2610 卖 3手：当前只有 2 手可平，开仓委托全部成交前触发会被拒绝', sound, undefined],
    ['rb2610 卖 3手：当前只有 1 手可平，触发时会被拒绝，请修改条件单', sound, undefined],
  ]);
});

it.each<[string, Partial<Order>, number, number, string[]]>([
  ['goes on', {}, 1, 1000, []],
  ['has ended', { status: 'CANCELED' }, 1, 5000, ['1 手可平，触发时会被拒绝，请修改条件单']],
  ['has brought one', { volumeTraded: 2 }, 2, 5000, ['2 手可平，开仓委托全部成交前触发会被拒绝']],
])(
  'says after a break of the session what is new of the lots that a stop lacks: their order %s',
  (_how, changes, lots, awayMs, expected) => {
    vi.useFakeTimers();
    const store = new TradingStore();
    const publish = vi.fn();
    const watch = new StopOrderWatch(store, publish, LOGIN);
    const report = (order: Partial<Order>, position: number) =>
      store.setState({
        orders: [sampleOrder({ status: 'PART_FILLED', ...order })],
        positions: { a: samplePosition({ position, todayPosition: position, ydPosition: 0 }) },
      });
    store.replaceConditionalOrders([stop({ exchangeId: 'DCE', hedgeFlag: '', enabled: true, volume: 3 })]);
    report({}, 1);
    store.updateLoginStatus(true, false);
    expect(publish).toHaveBeenCalledOnce();
    publish.mockClear();
    store.resetTradingSession();
    vi.advanceTimersByTime(awayMs);
    store.updateLoginStatus(false, true);
    report(changes, lots);
    store.updateLoginStatus(true, false);
    vi.advanceTimersByTime(10_000);
    watch.dispose();
    vi.useRealTimers();
    expect(publish.mock.calls.map(([{ description }]) => description)).toEqual(
      expected.map((text) => `rb2610 卖 3手：当前只有 ${text}`),
    );
  },
);

it.each([false, true])(
  'says so when the next day brings the missing lots, and when their stop has ended, logged out meanwhile: %s',
  (isLeft) => {
    const store = new TradingStore();
    const publish = vi.fn();
    const watch = new StopOrderWatch(store, publish, LOGIN);
    const stops = [stop({ exchangeId: 'SHFE', offset: 'CLOSEYESTERDAY', hedgeFlag: '', enabled: true })];
    const logInWith = (todayPosition: number, ydPosition: number) => {
      if (isLeft) {
        watch.reset();
        store.reset();
      }
      store.updateLoginStatus(true, true);
      store.replaceConditionalOrders(stops);
      store.setState({ positions: { a: samplePosition({ position: 2, todayPosition, ydPosition }) } });
      store.updateLoginStatus(true, false);
    };
    logInWith(2, 0);
    logInWith(0, 2);
    logInWith(2, 0);
    for (const _change of [1, 2]) store.replaceConditionalOrders([]);
    watch.dispose();
    expect(publish.mock.calls.map(([{ title, corrects }]) => [title, corrects])).toEqual([
      ['条件单可平不足', undefined],
      ['条件单仍在等待', undefined],
      ['条件单可平不足', undefined],
      ['条件单已不再等待', true],
    ]);
  },
);

it("calls no stop ended because another account's login doesn't list it", () => {
  const store = new TradingStore();
  const publish = vi.fn();
  const watch = new StopOrderWatch(store, publish, LOGIN);
  const logIn = (accountId: string, stops: ConditionalOrder[]) => {
    watch.reset();
    store.reset();
    store.updateLoginStatus(true, true);
    store.setState({ account: { ...store.getState().account, accountId }, conditionalOrders: stops });
    store.updateLoginStatus(true, false);
  };
  logIn('1', [stop({ exchangeId: 'DCE', hedgeFlag: '', enabled: true })]);
  logIn('2', []);
  watch.dispose();
  expect(publish.mock.calls.map(([{ title }]) => title)).toEqual(['条件单仍在等待']);
});

it('tells of a stop that is left behind by its position, and of one that finds lots again', () => {
  const store = new TradingStore();
  const publish = vi.fn();
  const watch = new StopOrderWatch(store, publish, LOGIN);
  const hold = (todayPosition: number, ydPosition = 0) => {
    const position = todayPosition + ydPosition;
    store.setState({ positions: { a: samplePosition({ position, todayPosition, ydPosition }) } });
  };
  store.updateLoginStatus(true, false);
  hold(2);
  store.replaceConditionalOrders([
    stop({ exchangeId: 'SHFE', offset: 'CLOSETODAY', hedgeFlag: '', enabled: true }),
  ]);
  for (const lots of [2, 0, 0]) hold(lots);
  // A short break of the session is no reason to say it again.
  for (const isInitializing of [true, false]) store.updateLoginStatus(true, isInitializing);
  for (const lots of [2, 1, 2]) hold(lots);
  // Another day begins while the session stands: the position is still there.
  hold(0, 2);
  watch.dispose();
  expect(publish.mock.calls.map(([{ description }]) => description)).toEqual([
    'rb2610 卖 2手：持仓已平，会平掉以后开的同一合约',
    'rb2610 卖 2手：又有 2 手可平，到价会平仓',
    'rb2610 卖 2手：当前只有 1 手可平，触发时会被拒绝，请修改条件单',
    'rb2610 卖 2手：又有 2 手可平，到价会平仓',
    'rb2610 卖 2手：当前只有 0 手可平，触发时会被拒绝，请修改条件单',
  ]);
  expect(publish.mock.lastCall?.[0].action).toMatchObject({ label: '改为平昨' });
  // Only the latest of them is true.
  expect(new Set(publish.mock.calls.map(([{ id }]) => id))).toEqual(new Set(['stop-lots:a']));
});
