import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { TradingStatePatch } from '@/ctp-trading/state/trading-state';
import type { GatewayData } from '@/gateway-protocol/message';
import { openAdapterDesk } from '../testing/adapter-desk';

const POSITION = { instrument_id: 'rb2610', exchange_id: 'SHFE', pos_direction: 'LONG' };
const ORDER = { ...POSITION, direction: 'BUY', offset: 'OPEN', order_sys_id: '7', order_status: 'SUBMITTED' };
const LIVE_TRADE = { ...ORDER, trade_id: '1', event_source: 'realtime' };
const ANSWER = { is_query_response: true };
const LAST = { is_last: true };

/** A running session. */
const SESSION = {
  session_generation: 7,
  session_lifecycle: 'ACTIVE',
  trader_connected: true,
  trader_logged_in: true,
  trader_ready: true,
};
const RUNNING = { ...SESSION, bootstrap_status: 'RUNNING', bootstrap_revision: 3 };
const COMPLETE = { ...SESSION, bootstrap_status: 'COMPLETE', bootstrap_revision: 4 };
const FAILED = { ...SESSION, bootstrap_status: 'FAILED', bootstrap_revision: 4 };

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

describe('answers to queries', () => {
  it.each([
    ['query.positions', 'position.update', { ...POSITION, position: 1 }, { pos_direction: '1' }],
    ['query.orders', 'order.update', { ...ORDER, ...ANSWER }, { offset: '?' }],
    ['query.trades', 'trade.update', { ...LIVE_TRADE, ...ANSWER, event_source: 'query' }, { offset: '?' }],
  ] as const)('%s ends although its last row cannot be read', (type, rowType, row, damage) => {
    const { queries, receive, store } = openAdapterDesk();
    queries.enqueue({ type });
    receive(rowType, row);
    receive(rowType, { ...row, ...damage, ...LAST });
    expect(queries.isWaitingFor(type)).toBe(false);
    const { positions, orders, trades } = store.getState();
    expect([Object.keys(positions), orders, trades].map((records) => records.length).sort()).toEqual([
      0, 0, 1,
    ]);
  });

  it('add today’s positions to yesterday’s, and leave out what an answer that broke off had brought', () => {
    const { queries, receive, store } = openAdapterDesk();
    queries.enqueue({ type: 'query.positions' });
    receive('position.update', { ...POSITION, position: 9 });
    receive('query.positions.ack', { success: true });
    receive('position.update', { ...POSITION, position: 3, today_position: 3, use_margin: 10 });
    receive('position.update', { ...POSITION, position: 2, yd_position: 2, use_margin: 5, ...LAST });
    expect(store.getState().positions['rb2610-LONG-SPECULATION']).toMatchObject({
      position: 5,
      todayPosition: 3,
      ydPosition: 2,
      useMargin: 15,
    });
  });

  it('count a position once though its rows come again', () => {
    const { receive, store } = openAdapterDesk();
    const today = { ...POSITION, position: 3, today_position: 3 };
    const earlier = { ...POSITION, position: 3, yd_position: 3 };
    for (const row of [today, earlier, today, { ...earlier, ...LAST }]) receive('position.update', row);
    expect(store.getState().positions['rb2610-LONG-SPECULATION']).toMatchObject({ position: 6 });
  });

  it('tell the earlier lots of a position that are still there, not those of the morning', () => {
    const { receive, store } = openAdapterDesk();
    const today = { ...POSITION, position: 1, today_position: 1, yd_position: 0 };
    for (const [earlier, expected] of [
      [3, 3],
      [0, 0],
    ]) {
      receive('position.update', today);
      receive('position.update', { ...POSITION, position: earlier, yd_position: 5, ...LAST });
      const held = store.getState().positions['rb2610-LONG-SPECULATION'];
      expect(held).toMatchObject({ todayPosition: 1, ydPosition: expected });
    }
  });

  it('add up the openings of a combination, with prices only where all have one', () => {
    const { receive, store } = openAdapterDesk();
    const row = { comb_instrument_id: 'SP a&b', direction: 'BUY', use_margin: 10, open_price: 4 };
    receive('position.combine', { ...row, position: 1, position_price: 4 });
    receive('position.combine', { ...row, position: 1, position_price: 4 });
    receive('position.combine', { ...row, position: 2, open_price: 7, ...LAST });
    expect(store.getState().positionCombines).toMatchObject([
      { position: 4, useMargin: 30, openPrice: 5.5, positionPrice: null },
    ]);
  });

  it.each([
    { trader_connected: false },
    { trader_connected: true, trader_logged_in: false },
    { session_lifecycle: 'ENDING' },
    { site_connected: false },
  ])('count no half of a position answer that was broken off with %o', (loss) => {
    const { receive, store } = openAdapterDesk({ isLoggedIn: true });
    receive('connection.status', RUNNING);
    receive('position.update', { ...POSITION, position: 3 });
    receive('position.combine', { comb_instrument_id: 'SP a&b', direction: 'BUY', position: 2 });
    receive('connection.status', { ...RUNNING, ...loss });
    receive('connection.status', { ...RUNNING, bootstrap_revision: 5 });
    receive('position.combine', { comb_instrument_id: 'SP a&b', direction: 'BUY', position: 2, ...LAST });
    // The margin has moved meanwhile: this is no repetition.
    receive('position.update', { ...POSITION, position: 3, use_margin: 1, ...LAST });
    const { positions, positionCombines } = store.getState();
    expect(Object.values(positions)).toMatchObject([{ position: 3 }]);
    expect(positionCombines).toMatchObject([{ position: 2 }]);
  });

  it('keep the account when the last row is empty, and call it old', () => {
    const { receive, store, queries } = openAdapterDesk();
    const noted = vi.spyOn(queries, 'noteIncomplete');
    receive('account.update', { account_id: '8800', balance: 1000, available: 900, ...LAST });
    receive('account.update', LAST);
    expect(store.getState().account).toMatchObject({ balance: 1000, available: 900 });
    expect(noted).toHaveBeenCalledWith('query.account');
  });

  it.each([{ balance: undefined }, { available: 1.7976931348623157e308 }])(
    'keep the account with %o',
    (gap) => {
      const { receive, store } = openAdapterDesk();
      const funds = { account_id: '8800', balance: 1000, available: 900, ...LAST };
      receive('account.update', funds);
      receive('account.update', { ...funds, balance: 1, ...gap });
      expect(store.getState().account).toMatchObject({ balance: 1000, available: 900 });
    },
  );

  it('that come twice are not asked for again and again, before everything else', () => {
    const { receive, queries, sent } = openAdapterDesk();
    const row = { ...POSITION, position: 3, ...LAST };
    queries.enqueue({ type: 'query.positions' });
    for (const profit of [1, 2]) receive('position.update', { ...row, position_profit: profit });
    vi.advanceTimersByTime(10_000);
    expect(sent).toEqual(['query.positions', 'query.account']);
  });

  it('take no position for closed whose row leaves its lots out', () => {
    const { receive, store } = openAdapterDesk();
    const row = { ...POSITION, today_position: 3, use_margin: 10, ...LAST };
    receive('position.update', { ...row, position: 3 });
    receive('position.update', row);
    expect(Object.values(store.getState().positions)).toMatchObject([{ position: 3 }]);
  });

  it('leave a position as it was when its row cannot be read', () => {
    const { receive, store } = openAdapterDesk();
    receive('position.update', { ...POSITION, position: 4, ...LAST });
    receive('position.update', { ...POSITION, instrument_id: 'hc2610', position: 1 });
    receive('position.update', { ...POSITION, pos_direction: '?', position: 9, ...LAST });
    const volumes = Object.values(store.getState().positions).map(({ position }) => position);
    expect(volumes.sort()).toEqual([1, 4]);
    receive('position.update', LAST);
    expect(store.getState().positions).toEqual({});
  });

  it('leave a stop order as it was when it cannot be read, and take the others', () => {
    const { receive, store } = openAdapterDesk();
    const stop = { instrument_id: 'rb2610', side: 'SELL_STP', status: 'WAITING', offset: 'CLOSE', volume: 1 };
    const [a, b] = ['a', 'b'].map((conditional_order_id) => ({ ...stop, conditional_order_id }));
    receive('conditional_order.snapshot', { items: [a, b] });
    receive('conditional_order.snapshot', {
      items: [
        { ...a, offset: '?' },
        { ...b, volume: 2 },
      ],
    });
    expect(store.getState().conditionalOrders).toMatchObject([{ volume: 1 }, { volume: 2 }]);
  });

  it('that come during the gateway’s own reconciliation end their query when it is over', () => {
    const { queries, receive } = openAdapterDesk();
    receive('connection.status', { ...RUNNING, startup_reconciliation: 'PENDING' });
    queries.enqueue({ type: 'query.orders' });
    receive('order.update', { ...ORDER, ...ANSWER, ...LAST });
    expect(queries.isWaitingFor('query.orders')).toBe(true);
    receive('connection.status', RUNNING);
    expect(queries.isWaitingFor('query.orders')).toBe(false);
  });

  it('are asked for again when a trade has followed them before it is over', () => {
    const { queries, receive, sent } = openAdapterDesk();
    receive('connection.status', { ...COMPLETE, startup_reconciliation: 'PENDING' });
    queries.enqueue({ type: 'query.positions' });
    receive('position.update', { ...POSITION, position: 1, ...LAST });
    receive('trade.update', LIVE_TRADE);
    receive('connection.status', COMPLETE);
    vi.advanceTimersByTime(2000);
    expect(sent).toEqual(['query.positions', 'query.positions']);
  });

  it('choose the broker’s terms for the home currency', () => {
    const { receive, store } = openAdapterDesk();
    for (const currency_id of ['USD', '', '人民币']) receive('broker_trading_params.info', { currency_id });
    receive('broker_trading_params.info', { currency_id: 'EUR', ...LAST });
    expect(store.getState().brokerTradingParams?.currencyId).toBe('人民币');
  });

  it('start the catalogue anew with their first batch, and drop those of another session', () => {
    const { receive, store } = openAdapterDesk({ instruments: [] });
    receive('connection.status', RUNNING);
    const batch = (id: string, fields: GatewayData) =>
      receive('instrument.list', { items: [{ instrument_id: id }], session_generation: 7, ...fields });
    batch('broken-off', { batch_offset: 0 });
    batch('a', { batch_offset: 0 });
    batch('stray', { batch_offset: 1, session_generation: 6 });
    batch('b', { batch_offset: 1, ...LAST });
    expect(store.getState().instruments.map(({ instrumentId }) => instrumentId)).toEqual(['a', 'b']);
  });
});

describe('trades and orders', () => {
  it('ask for the positions once after a burst, and again when a trade came during the answer', () => {
    const { receive, sent } = openAdapterDesk();
    for (let trade = 0; trade < 10; trade += 1) {
      receive('trade.update', LIVE_TRADE);
      vi.advanceTimersByTime(200);
    }
    expect(sent).toEqual([]);
    vi.advanceTimersByTime(100);
    receive('trade.update', LIVE_TRADE);
    receive('position.update', { ...POSITION, position: 1, ...LAST });
    vi.advanceTimersByTime(2000);
    receive('position.update', { ...POSITION, position: 2, ...LAST });
    vi.advanceTimersByTime(2000);
    expect(sent).toEqual(['query.positions', 'query.positions', 'query.account']);
  });

  it('about orders of a strategy batch ask when it ends, about all others at once', () => {
    const { adapter, receive, sent } = openAdapterDesk();
    adapter.beginStrategyBatch('b');
    adapter.noteBatchOrder('b', 'leg');
    receive('order.update', { ...ORDER, order_sys_id: '7', client_order_id: 'leg' });
    receive('trade.update', { ...LIVE_TRADE, order_sys_id: '7' });
    vi.advanceTimersByTime(5000);
    expect(sent).toEqual([]);
    receive('trade.update', { ...LIVE_TRADE, order_sys_id: '8' });
    vi.advanceTimersByTime(2000);
    expect(sent).toEqual(['query.positions']);
    receive('position.update', LAST);
    vi.advanceTimersByTime(2000);
    receive('account.update', LAST);
    adapter.endStrategyBatch('b');
    vi.advanceTimersByTime(2000);
    expect(sent).toEqual(['query.positions', 'query.account', 'query.positions']);
  });

  it('do not wait for a batch that is held up', () => {
    const { adapter, receive, sent } = openAdapterDesk();
    adapter.beginStrategyBatch('b');
    adapter.noteBatchOrder('b', 'leg');
    receive('order.update', { ...ORDER, order_sys_id: '7', client_order_id: 'leg', offset: 'CLOSE' });
    vi.advanceTimersByTime(15_000);
    expect(sent).toEqual(['query.positions']);
  });

  it('that close a position ask for it: they freeze it, and their end sets it free', () => {
    const { receive, sent } = openAdapterDesk();
    for (const order_status of ['SUBMITTED', 'CANCELED']) {
      receive('order.update', { ...ORDER, offset: 'CLOSE', order_status });
      vi.advanceTimersByTime(2000);
      receive('account.update', LAST);
      vi.advanceTimersByTime(2000);
      receive('position.update', LAST);
      vi.advanceTimersByTime(2000);
      receive('account.update', LAST);
      vi.advanceTimersByTime(2000);
    }
    expect(sent.filter((type) => type === 'query.positions')).toHaveLength(2);
  });

  it('of exercises ask for the positions with every change: what is declared cannot be closed', () => {
    const { receive, queries, sent } = openAdapterDesk({ isLoggedIn: true });
    const exercise = { instrument_id: 'rb2610C3500', exec_order_sys_id: '5', offset: 'CLOSE' };
    const report = (submit_status: string, exec_result: string) => {
      receive('exec_order.update', { ...exercise, submit_status, exec_result });
      vi.advanceTimersByTime(2000);
      if (queries.isWaitingFor('query.account')) queries.onQueryDone('query.account');
      vi.advanceTimersByTime(2000);
      if (queries.isWaitingFor('query.positions')) queries.onQueryDone('query.positions');
    };
    report('ACCEPTED', 'NO_EXEC');
    report('ACCEPTED', 'NO_EXEC');
    expect(sent).toEqual(['query.account', 'query.positions']);
    report('ACCEPTED', 'CANCELED');
    expect(sent).toEqual(['query.account', 'query.positions', 'query.positions']);
  });

  it.each([
    ['CANCELED', '已撤单', '已撤单'],
    ['NO_EXEC', '仓位不足', '仓位不足'],
    ['NO_DEPOSIT', '', '资金不足'],
  ])('tell once of a refused exercise with the result %s', (exec_result, status_msg, reason) => {
    const { receive, events } = openAdapterDesk({ isLoggedIn: true });
    const exercise = { instrument_id: 'rb2610C3500', client_exec_order_id: 'x', offset: 'CLOSE' };
    // The counter may say it again.
    for (const submit_status of ['ACCEPTED', 'INSERT_REJECTED', 'INSERT_REJECTED'])
      receive('exec_order.update', { ...exercise, exec_result, status_msg, submit_status });
    const execOrderDetail = { clientExecOrderId: 'x' };
    expect(events).toMatchObject([['orderError', { message: `行权申报失败: ${reason}`, execOrderDetail }]]);
  });

  it('ask for the account once an order, though every exchange counts its orders from 1', () => {
    const { receive, sent } = openAdapterDesk();
    for (const exchange_id of ['SHFE', 'SHFE', 'DCE', 'DCE']) {
      receive('order.update', { ...ORDER, exchange_id });
      vi.advanceTimersByTime(2000);
      receive('account.update', LAST);
    }
    expect(sent).toEqual(['query.account', 'query.account']);
  });

  it('in the middle of a login ask for the positions when it is complete', () => {
    const { receive, sent } = openAdapterDesk();
    receive('connection.status', RUNNING);
    receive('trade.update', LIVE_TRADE);
    vi.advanceTimersByTime(5000);
    expect(sent).toEqual([]);
    receive('connection.status', COMPLETE);
    expect(sent).toEqual(['query.positions']);
  });

  it('that cannot be read are asked for, once', () => {
    const { receive, sent } = openAdapterDesk();
    receive('order.update', { ...ORDER, direction: '?' });
    receive('order.update', { ...ORDER, direction: '?', ...ANSWER, ...LAST });
    vi.advanceTimersByTime(5000);
    expect(sent.filter((type) => type === 'query.orders')).toHaveLength(1);
  });

  it.each([
    ['query.orders', 'order.update'],
    ['query.trades', 'trade.update'],
    ['query.exec_orders', 'exec_order.update'],
  ] as const)('that cannot be read: %s goes out although an older answer ends before', (query, report) => {
    const { queries, receive, sent } = openAdapterDesk();
    queries.enqueue({ type: 'query.positions' });
    queries.enqueue({ type: query, priority: 5 });
    receive(report, { ...ANSWER, ...LAST });
    receive('position.update', LAST);
    vi.advanceTimersByTime(5000);
    expect(sent).toContain(query);
  });

  it('tell a refusal from a cancellation by its words, and once for each order', () => {
    const { receive, events } = openAdapterDesk();
    const cancelled = { ...ORDER, order_status: '5' };
    receive('order.update', { ...cancelled, status_msg: '已撤单' });
    receive('order.update', { ...cancelled, status_msg: '资金不足', error_id: 31 });
    receive('order.update', { ...cancelled, status_msg: '资金不足', error_id: 31 });
    receive('order.update', { ...cancelled, order_sys_id: '8', status_msg: '资金不足', error_id: 31 });
    receive('order.update', { ...cancelled, status_msg: '资金不足', ...ANSWER });
    expect(events).toMatchObject([
      [
        'orderError',
        { context: 'OrderRejected', message: '下单失败: 资金不足', orderDetail: { orderSysId: '7' } },
      ],
      ['orderError', { errorCode: 31, orderDetail: { orderSysId: '8' } }],
    ]);
  });

  it('tell the next account of a refusal whose number the one before had, too', () => {
    const { adapter, receive, events } = openAdapterDesk();
    const refused = { ...ORDER, order_status: '5', status_msg: '资金不足' };
    receive('order.update', refused);
    adapter.leaveSession();
    receive('order.update', refused);
    expect(events).toHaveLength(1);
    receive('user.login.ack', { success: true });
    receive('order.update', refused);
    expect(events).toHaveLength(2);
  });
});

describe('failures', () => {
  const orderDetail = { instrument_id: 'rb2610', client_order_id: 'c1' };

  it.each<[string, GatewayData, unknown]>([
    [
      'a refused order',
      { context: 'ErrRtnOrderInsert', error_id: 9, order_detail: orderDetail },
      [
        'orderError',
        {
          context: 'ErrRtnOrderInsert',
          message: '下单失败: x',
          errorCode: 9,
          orderDetail: { clientOrderId: 'c1' },
        },
      ],
    ],
    ['a refused exercise', { context: 'ExecOrderAction' }, ['orderError', { message: '行权撤单失败: x' }]],
    [
      'a query that failed',
      { context: 'OnRspQryTradingAccount', error_id: -1 },
      ['queryError', { errorCode: -1 }],
    ],
    ['a query that is repeated', { context: 'OnRspQryTradingAccount', error_id: '-3' }, undefined],
    [
      'a query that the gateway makes itself',
      { context: 'QryTradingAccount', error: { code: 'query_in_progress' } },
      ['queryBlocked', { queryType: 'query.account', sessionGeneration: 7 }],
    ],
    ['a query nobody made', { context: 'OnRspQryInstrument' }, undefined],
    [
      'anything else',
      { context: 'SubMarketData', error: { code: 'NOT_LOGGED_IN' } },
      ['error', { context: 'SubMarketData', errorCode: 'NOT_LOGGED_IN' }],
    ],
  ])('tell %s', (_case, data, expected) => {
    const { queries, receive, events } = openAdapterDesk();
    receive('connection.status', RUNNING);
    events.length = 0;
    queries.enqueue({ type: 'query.account' });
    receive('error', { message: 'x', ...data });
    expect(events).toMatchObject(expected ? [expected] : []);
  });

  it('of a login are shown, and leave nobody waiting for a recovery', () => {
    const { receive, store } = openAdapterDesk({ connectionOverlay: 'recovering', isInitializing: true });
    receive('error', { context: 'Login' });
    expect(store.getState()).toMatchObject({
      wsStatus: 'disconnected',
      statusMessage: '登录失败: 未知错误',
      isInitializing: false,
      connectionOverlay: 'ctp',
    });
  });
});

describe('the connection status', () => {
  it.each<[string, TradingStatePatch, GatewayData, unknown[]]>([
    ['the session is lost', { isLoggedIn: true }, { trader_logged_in: false }, [['sessionExpired']]],
    [
      'both logins are lost',
      { isLoggedIn: true },
      { trader_logged_in: false, md_logged_in: false },
      [['sessionExpired']],
    ],
    ['nobody was logged in', {}, { trader_logged_in: false }, []],
    ['the site is lost', { isLoggedIn: true }, { site_connected: false }, [['sessionExpired']]],
    [
      'the trading front is down',
      { isLoggedIn: true },
      { trader_connected: false, md_connected: false },
      [['traderDisconnected'], ['mdDisconnected']],
    ],
    [
      'the session is over, and not only the front down',
      { isLoggedIn: true },
      { trader_connected: false, trader_logged_in: false, session_lifecycle: 'LOGIN_REQUIRED' },
      [['sessionExpired']],
    ],
    [
      'only quotes are missing',
      { isLoggedIn: true },
      { trader_logged_in: true, md_connected: false },
      [['loginSuccess', { userId: '-', isChangePassword: false }], ['mdDisconnected']],
    ],
  ])('says that %s', (_case, state, data, expected) => {
    const { receive, events } = openAdapterDesk(state);
    receive('connection.status', data);
    expect(events).toEqual(expected);
  });

  it('of a running session does not depend on the list of sites', () => {
    const { receive, store } = openAdapterDesk({ isLoggedIn: true, wsStatus: 'connected' });
    receive('site.list.ack', { success: false });
    expect(store.getState().wsStatus).toBe('connected');
  });

  it('takes the overlay away once the trader is ready again', () => {
    const { receive, store } = openAdapterDesk({
      isLoggedIn: true,
      connectionOverlay: 'ctp',
      statusCode: 'market-down',
    });
    receive('connection.status', SESSION);
    expect(store.getState()).toMatchObject({ connectionOverlay: null, statusMessage: '行情前置已恢复连接' });
  });

  it.each(['00000000', '19700101', '20260909'])(
    'keeps the orders of the day when a front names %s',
    (day) => {
      const { receive, store } = openAdapterDesk();
      receive('connection.status', { ...COMPLETE, trading_day: '20260910' });
      receive('order.update', ORDER);
      receive('connection.status', { ...COMPLETE, trading_day: day });
      expect(store.getState()).toMatchObject({ tradingDay: '20260910', orders: [{ orderSysId: '7' }] });
    },
  );

  it.each([
    [{ session_generation: 1, bootstrap_revision: 1 }, 'bootstrapCompleted'],
    [{ session_generation: 1, trader_logged_in: false }, 'sessionExpired'],
    [{ bootstrap_revision: 1, trader_logged_in: false }, 'sessionExpired'],
  ])('is believed over a new link to a gateway that was started anew: %o', (anew, expected) => {
    const { adapter, receive, events } = openAdapterDesk();
    receive('connection.status', COMPLETE);
    adapter.beginNewLink();
    events.length = 0;
    receive('connection.status', { ...COMPLETE, ...anew });
    expect(events.map(([type]) => type)).toContain(expected);
  });

  it('does not bring back the session that the user has left', () => {
    const { adapter, receive, store } = openAdapterDesk(
      {},
      {
        onLogoutCompleted: () => {
          adapter.leaveSession();
          store.reset();
        },
      },
    );
    receive('connection.status', COMPLETE);
    adapter.markLogoutInFlight();
    receive('connection.status', { ...COMPLETE, trader_logged_in: false });
    receive('connection.status', COMPLETE);
    // Nor one that nobody has asked for since.
    receive('connection.status', { ...COMPLETE, session_generation: 8 });
    expect(store.getState().isLoggedIn).toBe(false);
    adapter.markManualLoginInFlight();
    receive('connection.status', { ...COMPLETE, session_generation: 8 });
    expect(store.getState().isLoggedIn).toBe(true);
  });

  it('takes a login at another gateway, whose sessions are numbered alike', () => {
    const { adapter, receive, store } = openAdapterDesk();
    receive('connection.status', COMPLETE);
    adapter.leaveSession();
    store.reset();
    adapter.resetInitState();
    receive('user.login.ack', { success: true });
    receive('connection.status', COMPLETE);
    expect(store.getState().isLoggedIn).toBe(true);
  });

  it.each<[string, (desk: ReturnType<typeof openAdapterDesk>) => void]>([
    [
      'refused',
      ({ receive }) => receive('user.login.ack', { success: false, error: { code: 'ALREADY_LOGGED_IN' } }),
    ],
    ['not answered', ({ adapter }) => adapter.failLogin('没有回应')],
  ])('goes on with a session that was ready before a login, which is %s', (_how, end) => {
    const desk = openAdapterDesk();
    desk.receive('connection.status', COMPLETE);
    desk.adapter.markManualLoginInFlight();
    end(desk);
    const { isLoggedIn, wsStatus } = desk.store.getState();
    expect([isLoggedIn, wsStatus, desk.adapter.isLoginInFlight]).toEqual([true, 'connected', false]);
  });
});

describe('the preparation of a login', () => {
  it('is shown step by step and opens trading once', () => {
    const { receive, store, events } = openAdapterDesk();
    const seen: string[] = [];
    const progress = (data: GatewayData) => {
      receive('bootstrap.progress', data);
      seen.push(store.getState().statusMessage);
    };
    receive('connection.status', RUNNING);
    progress({ bootstrap_phase: 'metadata' });
    progress({ bootstrap_step: 'query.instrument', bootstrap_revision: 4 });
    receive('instrument.list', { items: [{ instrument_id: 'a' }], count: 1234, query_phase: 'bootstrap' });
    seen.push(store.getState().statusMessage);
    progress({ bootstrap_step: 'query.trades', bootstrap_revision: 3 });
    expect(seen).toEqual([
      '正在同步交易基础信息',
      '正在查询合约',
      '正在查询合约（1234）',
      '正在查询合约（1234）',
    ]);
    expect(store.getState()).toMatchObject({ isInitializing: true, initializationQuery: 'query.instrument' });

    receive('bootstrap.complete', { bootstrap_status: 'COMPLETE', bootstrap_revision: 5 });
    receive('connection.status', { ...COMPLETE, bootstrap_revision: 5 });
    expect(store.getState()).toMatchObject({
      isLoggedIn: true,
      isInitializing: false,
      initializationQuery: '',
    });
    expect(events.filter(([type]) => type === 'bootstrapCompleted')).toHaveLength(1);
  });

  it('takes a completion that arrives before its session is known', () => {
    const { receive, store } = openAdapterDesk();
    receive('bootstrap.complete', {
      session_generation: 7,
      bootstrap_status: 'COMPLETE',
      bootstrap_revision: 9,
    });
    receive('bootstrap.progress', {
      session_generation: 7,
      bootstrap_status: 'RUNNING',
      bootstrap_revision: 8,
    });
    receive('connection.status', RUNNING);
    expect(store.getState().isLoggedIn).toBe(true);
  });

  it('notices when its session is lost on the way', () => {
    const { adapter, receive, events } = openAdapterDesk({ isInitializing: true });
    const loggedOut = { ...RUNNING, trader_logged_in: false, session_lifecycle: 'LOGIN_REQUIRED' };
    const expired = () => events.filter(([type]) => type === 'sessionExpired').length;
    adapter.markManualLoginInFlight();
    receive('connection.status', loggedOut);
    expect(expired()).toBe(0);
    receive('connection.status', { ...RUNNING, session_generation: 8 });
    receive('connection.status', { ...loggedOut, session_generation: 8 });
    expect(expired()).toBe(1);
  });

  it.each([false, true])('reads the statement once, over a new link (%s), too', (isNewLink) => {
    const { adapter, receive, store } = openAdapterDesk();
    receive('connection.status', { ...RUNNING, bootstrap_phase: 'settlement_awaiting_user' });
    receive('settlement.info', { content: '甲', ...LAST });
    if (isNewLink) adapter.beginNewLink();
    receive('settlement.info', { content: '甲', ...LAST });
    expect(store.getState().settlement.content).toBe('甲');
  });

  it('that has failed stays failed until the next session', () => {
    const { receive, store } = openAdapterDesk();
    receive('connection.status', { ...FAILED, bootstrap_error: 'FREEZE_UNCERTAIN' });
    receive('connection.status', { ...COMPLETE, bootstrap_revision: 9 });
    expect(store.getState().isLoggedIn).toBe(false);
    expect(store.getState().statusMessage).toContain('会话初始化失败：持仓冻结');
    receive('connection.status', { ...RUNNING, session_generation: 8 });
    expect(store.getState()).toMatchObject({ isInitializing: true, statusMessage: '正在初始化会话' });
  });

  it('shows a statement that came early, keeps a failed refusal in sight and ends with a refusal', () => {
    const onBootstrapDeclineLogout = vi.fn();
    const { receive, store } = openAdapterDesk({}, { onBootstrapDeclineLogout });
    const stage = { ...RUNNING, bootstrap_phase: 'settlement', bootstrap_step: 'settlement.query_info' };
    receive('connection.status', stage);
    receive('settlement.info', { content: '甲' });
    expect(store.getState().settlement.visible).toBe(false);
    receive('connection.status', { ...RUNNING, bootstrap_phase: 'settlement_awaiting_user' });
    expect(store.getState().settlement).toMatchObject({ content: '甲', visible: true, loading: true });
    receive('bootstrap.settlement.decline.ack', { success: false, error: { message: '超时' } });
    receive('settlement.info', { content: '乙', ...LAST });
    expect(store.getState()).toMatchObject({
      statusMessage: '取消结算确认失败: 超时',
      initializationQuery: 'settlement.awaiting_user',
      settlement: { content: '甲乙', loading: false, confirmed: false },
    });
    for (let report = 0; report < 2; report += 1) {
      receive('connection.status', { ...FAILED, bootstrap_error: 'SETTLEMENT_CONFIRM_CANCELLED' });
    }
    expect(onBootstrapDeclineLogout).toHaveBeenCalledTimes(1);
    expect(store.getState().settlement).toEqual({
      content: '',
      visible: false,
      loading: false,
      confirmed: false,
    });
  });
});
