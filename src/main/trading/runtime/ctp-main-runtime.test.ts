import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { CtpFeedback, FeedbackNotification } from '@/bridge';
import { buildReversePositionPlan } from '@/ctp-trading/orders/reverse-position-plan';
import type { ProductThresholdConfig } from '@/ctp-trading/records/info-rate';
import type { CtpMarketBatch } from '@/ctp-trading/replica/market-batch';
import type { TradingCommand } from '@/ctp-trading/requests/trading-command';
import type { TradingStatePatch } from '@/ctp-trading/state/trading-state';
import type { GatewayData } from '@/gateway-protocol/message';
import { createNodeWebSocket } from '../connection/gateway-socket';
import { fakeClock, type ScriptedGateway, startScriptedGateway, until } from '../testing/scripted-gateway';
import { CtpMainRuntime } from './ctp-main-runtime';

const WINDOW = 1;
const SITES = { success: true, site_id: 's1', sites: [{ site_id: 's1', site_name: '模拟' }] };
const READY = {
  session_generation: 1,
  session_lifecycle: 'ACTIVE',
  site_connected: true,
  trader_connected: true,
  trader_logged_in: true,
  trader_ready: true,
  md_connected: true,
  md_logged_in: true,
  site_id: 's1',
  trading_day: '20260105',
  bootstrap_status: 'COMPLETE',
  bootstrap_revision: 9,
};
const LOGGED_OUT = { ...READY, trader_logged_in: false, md_logged_in: false, trader_ready: false };
const quiet = { debug: () => {}, info: () => {}, warn: () => {}, error: () => {} };

let gateway: ScriptedGateway;
let runtime: CtpMainRuntime;
let patches: TradingStatePatch[];
let batches: CtpMarketBatch[];
let feedback: CtpFeedback[];
let savedLimits: ProductThresholdConfig;
const saveCredentials = vi.fn();
const saveReversePositionTasks = vi.fn();
const createSocket = vi.fn(createNodeWebSocket);
const requestRisk = vi.fn(async () => true);

const run = (command: TradingCommand, senderId = WINDOW) => runtime.execute(senderId, command);
const state = () => runtime.getSnapshot();
const connect = () => run({ type: 'connect', host: '127.0.0.1', port: gateway.port });
const position = (volume: number, isLast = true): GatewayData => ({
  instrument_id: 'rb2610',
  pos_direction: 'LONG',
  position: volume,
  is_last: isLast,
});

async function login(): Promise<void> {
  await connect();
  await run({ type: 'login', userId: 'u1', password: 'p1', siteId: 's1' });
  await until(() => state().isLoggedIn);
}

function createRuntime(token = 'secret&=') {
  return new CtpMainRuntime({
    createSocket,
    gatewayEndpoint: { host: '127.0.0.1', port: gateway.port, token },
    storage: {
      saveCredentials,
      readThresholdConfig: (accountId) => (accountId === 'u1' ? savedLimits : {}),
      saveThresholdConfig: () => {},
      readReversePositionTasks: () => [],
      saveReversePositionTasks,
      readAwaitedOrders: () => ({ stops: [], execOrders: [] }),
      saveAwaitedOrders: () => {},
      readUnsettledTransfer: () => undefined,
      saveUnsettledTransfer: () => {},
    },
    logger: quiet,
    publishStatePatch: (patch) => patches.push(patch),
    publishMarketBatch: (batch) => batches.push(batch),
    publishFeedback: (message) => feedback.push(message),
    publishBankTransferStage: () => {},
    requestRisk,
    withdrawRisks: () => {},
    isOrderAckWaitEnabled: () => false,
    orderAckTimeoutMs: 1500,
  });
}

beforeEach(async () => {
  fakeClock();
  vi.clearAllMocks();
  createSocket.mockImplementation(createNodeWebSocket);
  [patches, batches, feedback] = [[], [], []];
  savedLimits = {};
  gateway = await startScriptedGateway({
    'site.list': SITES,
    'user.login': ({ req_id }) => {
      gateway.push('user.login.ack', { success: true }, req_id);
      gateway.push('connection.status', { ...READY, bootstrap_status: 'RUNNING', bootstrap_revision: 1 });
      gateway.push('investor.info', { investor_id: 'u1', investor_name: '张三', is_last: true });
      gateway.push('position.update', position(3));
      gateway.push('connection.status', READY);
    },
    'user.logout': ({ req_id }) => {
      gateway.push('user.logout.ack', { success: true }, req_id);
      gateway.push('connection.status', LOGGED_OUT);
    },
  });
  runtime = createRuntime();
});

afterEach(async () => {
  const ending = runtime.dispose();
  gateway.close();
  await ending;
  vi.useRealTimers();
});

describe('connecting', () => {
  it('waits for a list with sites, and two callers share one link', async () => {
    let lists = 0;
    gateway.answers['site.list'] = ({ req_id }) => {
      lists += 1;
      if (lists > 2) gateway.push('site.list.ack', SITES, req_id);
    };
    const both = Promise.all([connect(), connect()]);
    await until(() => state().sites.length);
    await both;
    expect([gateway.addresses, lists]).toEqual([['/?token=secret%26%3D'], 3]);
  });

  it('gives the token to no other endpoint', async () => {
    const connected = run({ type: 'connect', host: 'localhost', port: gateway.port });
    await until(() => state().sites.length);
    await connected;
    expect(gateway.addresses).toEqual(['/']);
  });

  it('fails without a gateway, and commands that need one say so', async () => {
    const port = gateway.port;
    gateway.close();
    await expect(run({ type: 'refresh-account' })).rejects.toThrow('未连接到服务器，请先登录');
    await expect(run({ type: 'connect', host: '127.0.0.1', port })).rejects.toThrow('连接失败');
    expect(state()).toMatchObject({ wsStatus: 'error', statusMessage: '连接失败，请检查服务器' });
    await expect(run({} as TradingCommand)).rejects.toThrow('未知 CTP 命令: unknown');
    expect(await run({ type: 'query-bank-transfer-inflight' })).toEqual({ stage: null });
  });
});

describe('a login', () => {
  it('ends ready to trade, with quotes for what the windows show and what is held', async () => {
    await run({ type: 'sync-market-owner', ownerId: 'list', symbols: [' IF2506 ', '', 'IF2506'] });
    await login();
    await until(() => gateway.count('md.subscribe'));
    expect(gateway.last('md.subscribe')?.data).toEqual({ symbols: ['rb2610', 'IF2506'] });
    expect(state()).toMatchObject({
      wsStatus: 'connected',
      statusMessage: '登录成功！',
      tradingDay: '20260105',
    });
    expect(saveCredentials).toHaveBeenCalledWith({ userId: 'u1', password: 'p1', siteId: 's1' });

    for (const last_price of [1, 2]) gateway.push('md.tick', { instrument_id: 'IF2506', last_price });
    await until(() => batches.some(({ ticks }) => ticks.length));
    expect(runtime.getLatestMarketData()).toMatchObject([{ instrumentId: 'IF2506', lastPrice: 2 }]);
    await run({ type: 'sync-market-owner', ownerId: 'list', symbols: [] });
    await until(() => gateway.count('md.unsubscribe'));
    expect(gateway.last('md.unsubscribe')?.data).toEqual({ symbols: ['IF2506'] });
    // Its price would only grow old; the last one may still be on its way.
    expect(batches.at(-1)).toEqual({ ticks: [], gone: ['IF2506'] });
    gateway.push('md.tick', { instrument_id: 'IF2506', last_price: 3 });
    gateway.push('md.tick', { instrument_id: 'rb2610', last_price: 4 });
    await until(() => runtime.getLatestMarketData().length);
    expect(runtime.getLatestMarketData()).toMatchObject([{ instrumentId: 'rb2610', lastPrice: 4 }]);
  });

  it('that is refused is never tried again by itself', async () => {
    gateway.answers['user.login'] = { success: false, error: { message: '密码错误' } };
    await connect();
    await run({ type: 'login', userId: 'u1', password: 'p1', siteId: 's1' });
    await until(() => state().statusMessage === '登录失败: 密码错误');
    gateway.push('connection.status', { ...LOGGED_OUT, session_lifecycle: 'LOGIN_REQUIRED' });
    await until(() => state().traderLoggedIn === false);
    expect(gateway.count('user.login')).toBe(1);
  });
});

describe('limits on how often an account orders', () => {
  const RULE = { instrument_id: 'rb2610', exchange_id: 'SHFE', indicator: 'cancel_count', op: '>=' };
  const [ORDERS, CANCELS] = [{ order_count: { op: '>', threshold: 5 } }, { op: '>=', threshold: 9 }] as const;

  it('hold from the login on, whatever the windows show, and are asked for once a session', async () => {
    savedLimits = { SHFE: { rb: ORDERS } };
    await login();
    expect(state().productThresholdConfig).toEqual(savedLimits);
    await until(() => gateway.count('inforate.threshold.query'));
    gateway.push('inforate.threshold.query.ack', { success: true, rules: [{ ...RULE, threshold: 9 }] });
    await until(() => state().thresholdRules.length);
    expect(state().productThresholdConfig).toEqual({ SHFE: { rb: { ...ORDERS, cancel_count: CANCELS } } });

    gateway.push('connection.status', READY);
    gateway.push('connection.status', { ...LOGGED_OUT, session_lifecycle: 'LOGIN_REQUIRED' });
    await until(() => gateway.count('user.login') === 2);
    expect(gateway.count('inforate.threshold.query')).toBe(1);
    await until(() => gateway.count('inforate.threshold.query') === 2);
    expect(state().productThresholdConfig.SHFE?.rb).toMatchObject(ORDERS);
  });
});

it('tells of a fill once, however often and from whatever side it is reported', async () => {
  await login();
  const fill = { instrument_id: 'rb2610', direction: 'LONG', offset: 'OPEN', order_sys_id: '7', volume: 1 };
  const live = { ...fill, event_source: 'realtime' };
  gateway.push('trade.update', { ...fill, trade_id: '1', is_query_response: true, event_source: 'query' });
  for (const trade_id of ['1', '1', '2']) gateway.push('trade.update', { ...live, trade_id, price: 3500 });
  await until(() => state().trades.length === 2);
  const told = () =>
    feedback.flatMap((message) =>
      'title' in message && message.title === '委托已成交' ? message.description : [],
    );
  await until(() => told().length === 2);

  const leaving = run({ type: 'logout' });
  await until(() => !state().isLoggedIn);
  await leaving;
  await login();
  // Another account's, by chance with the same numbers.
  gateway.push('trade.update', { ...live, trade_id: '1', price: 3500 });
  await until(() => told().length === 3);
});

describe('a lost link', () => {
  it('is restored; the session goes on with everything of the gap, nothing counted twice', async () => {
    await login();
    await run({ type: 'refresh-positions' });
    await until(() => gateway.count('query.positions'));
    gateway.push('query.positions.ack', { success: true });
    gateway.push('position.update', position(3, false));
    gateway.push('md.tick', { instrument_id: 'rb2610', last_price: 1 });
    await until(() => runtime.getLatestMarketData().length);
    gateway.cutLink();
    await until(() => state().connectionOverlay === 'backend');
    expect(state().statusMessage).toBe('服务器连接已断开，正在重连...');
    await until(() => gateway.addresses.length === 2);
    await until(() => state().sites.length);
    gateway.push('connection.status', READY);
    await until(() => gateway.count('md.subscribe') === 2);
    expect(state()).toMatchObject({ isLoggedIn: true, wsStatus: 'connected', connectionOverlay: null });
    // No price of before is taken for a new one.
    expect(runtime.getLatestMarketData()).toEqual([]);

    await until(() => gateway.count('query.positions') === 2);
    gateway.push('position.update', position(5));
    await until(() => state().positions['rb2610-LONG-SPECULATION']?.position === 5);
    for (const type of ['query.orders', 'query.trades'] as const) {
      await until(() => gateway.count(type));
      gateway.push(type === 'query.orders' ? 'order.update' : 'trade.update', {
        is_query_response: true,
        is_last: true,
      });
    }
    expect(gateway.count('user.login')).toBe(1);
  });

  it('leaves no gap in a login that was under way', async () => {
    gateway.answers['user.login'] = ({ req_id }) => {
      gateway.push('user.login.ack', { success: true }, req_id);
      gateway.push('connection.status', { ...READY, bootstrap_status: 'RUNNING', bootstrap_revision: 1 });
    };
    await connect();
    await run({ type: 'login', userId: 'u1', password: 'p1', siteId: 's1' });
    await until(() => state().isInitializing);
    gateway.cutLink();
    await until(() => gateway.addresses.length === 2);
    // Positions, orders and trades have gone by meanwhile.
    gateway.push('connection.status', { ...READY, bootstrap_status: 'RUNNING', bootstrap_revision: 8 });
    gateway.push('connection.status', { ...READY, bootstrap_revision: 9 });
    await until(() => state().isLoggedIn);
    await until(() => gateway.count('query.positions'));
    gateway.push('position.update', position(3));
    await until(() => gateway.count('query.orders'));
  });

  it.each([
    ['told of by itself', 1],
    ['found by the next login', 2],
  ])('leaves no gap in a login without an answer yet that is %s', async (_how, logins) => {
    gateway.answers['user.login'] = ({ req_id }) => {
      if (gateway.count('user.login') === 1) return;
      gateway.push('user.login.ack', { success: false, error: { code: 'ALREADY_LOGGED_IN' } }, req_id);
    };
    await connect();
    await run({ type: 'login', userId: 'u1', password: 'p1', siteId: 's1' });
    await until(() => gateway.count('user.login'));
    gateway.cutLink();
    await until(() => gateway.addresses.length === 2 && gateway.count('user.login') === logins);
    gateway.push('connection.status', { ...READY, bootstrap_status: 'RUNNING', bootstrap_revision: 8 });
    gateway.push('connection.status', READY);
    await until(() => gateway.count('query.positions'));
    expect(gateway.count('user.login')).toBe(logins);
  });

  it('is restored before any login, too', async () => {
    await connect();
    gateway.cutLink();
    await until(() => gateway.addresses.length === 2);
    await until(() => state().sites.length);
    expect(state()).toMatchObject({ wsStatus: 'connected', connectionOverlay: null });
    expect(gateway.count('user.login')).toBe(0);
  });

  it('brings no account back that has logged out, while the login form is open', async () => {
    await login();
    const leaving = run({ type: 'logout' });
    await until(() => !state().isLoggedIn);
    await leaving;
    await connect();
    const links = gateway.addresses.length;
    gateway.cutLink();
    await until(() => gateway.addresses.length > links);
    await until(() => state().sites.length);
    gateway.push('connection.status', { ...LOGGED_OUT, session_lifecycle: 'LOGIN_REQUIRED' });
    await until(() => state().traderLoggedIn === false);
    expect(gateway.count('user.login')).toBe(1);
  });

  it('to a gateway that has ended is not offered to whoever takes its port', async () => {
    await login();
    const { port } = gateway;
    gateway.close();
    await until(() => state().connectionOverlay === 'backend');
    runtime.leaveEndedGateway();
    const stranger = await startScriptedGateway({ 'site.list': SITES }, port);
    await until(() => state().statusCode === 'gateway-ended');
    for (const _second of Array(15)) await vi.advanceTimersByTimeAsync(1000);
    await expect(connect()).rejects.toThrow('本地交易网关已退出');
    expect(stranger.addresses).toEqual([]);
    stranger.close();
  });

  it('is tried again ever more slowly', async () => {
    await login();
    gateway.close();
    await until(() => state().connectionOverlay === 'backend');
    const times = [Date.now()];
    createSocket.mockImplementation((url) => {
      times.push(Date.now());
      return createNodeWebSocket(url);
    });
    await until(() => times.length > 7);
    const waits = times.slice(1).map((time, index) => Math.round((time - times[index]!) / 100) * 100);
    expect(waits).toEqual([500, 1000, 2000, 4000, 8000, 10_000, 10_000]);
  });
});

describe('a lost session', () => {
  it('that is lost with the link is logged in again once', async () => {
    await login();
    gateway.cutLink();
    gateway.answers['user.login'] = () => {};
    await until(() => gateway.addresses.length === 2);
    gateway.push('connection.status', { ...LOGGED_OUT, session_lifecycle: 'LOGIN_REQUIRED' });
    await until(() => gateway.count('user.login') === 2);
    await until(() => state().sites.length);
    await run({ type: 'connect', host: '127.0.0.1', port: gateway.port, relogin: true });
    expect(gateway.count('user.login')).toBe(2);
  });

  it('is logged in again with the credentials of this run', async () => {
    await login();
    gateway.push('connection.status', { ...LOGGED_OUT, session_lifecycle: 'LOGIN_REQUIRED' });
    await until(() => gateway.count('user.login') === 2);
    expect(gateway.last('user.login')?.data).toEqual({ site_id: 's1', user_id: 'u1', password: 'p1' });
  });
});

it('a login to a session that stands already keeps its quotes', async () => {
  await login();
  await until(() => gateway.count('md.subscribe'));
  gateway.answers['user.login'] = () => {};
  await run({ type: 'login', userId: 'u1', password: 'p1', siteId: 's1' });
  gateway.push('md.tick', { instrument_id: 'rb2610', last_price: 4 });
  await until(() => runtime.getLatestMarketData().length);
});

describe('an automatic login', () => {
  const REFUSED = { ...LOGGED_OUT, session_lifecycle: 'LOGIN_REQUIRED' };
  const stop = { conditional_order_id: '1', instrument_id: 'rb2610', side: 'SELL_STP', offset: 'CLOSE' };
  const lastNotice = () => feedback.findLast((message) => message.type === 'notification');
  let takeLogin: ScriptedGateway['answers'][keyof ScriptedGateway['answers']];

  async function loseSession(words: string): Promise<void> {
    takeLogin = gateway.answers['user.login'];
    await login();
    gateway.push('conditional_order.snapshot', { items: [{ ...stop, status: 'WAITING' }] });
    await until(() => state().conditionalOrders.length);
    gateway.answers['user.login'] = { success: false, error: { code: '-1', message: words } };
    gateway.push('connection.status', REFUSED);
  }

  it.each(['CTP:系统忙', 'CTP:还没有初始化', 'CTP:前置不活跃'])('outlasts "%s"', async (words) => {
    await loseSession(words);
    const times: number[] = [];
    for (let count = 2; count < 7; count += 1) {
      await until(() => gateway.count('user.login') === count);
      times.push(Date.now());
    }
    const pauses = times.slice(1).map((time, index) => Math.round((time - times[index]!) / 1000));
    expect(pauses).toEqual([5, 10, 20, 40]);
    await until(() => state().statusCode === 'reconnecting');
    expect(state().connectionOverlay).toBe('recovering');
    gateway.answers['user.login'] = takeLogin!;
    await until(() => state().isLoggedIn);
  });

  it('outlasts it also after a login by hand to the session that was ready', async () => {
    await login();
    gateway.answers['user.login'] = { success: false, error: { code: 'ALREADY_LOGGED_IN' } };
    await run({ type: 'login', userId: 'u1', password: 'p1', siteId: 's1' });
    // It takes orders all the while.
    expect(state().wsStatus).toBe('connected');
    await until(() => gateway.count('user.login') === 2);
    gateway.answers['user.login'] = { success: false, error: { code: '-1', message: 'CTP:系统忙' } };
    gateway.push('connection.status', REFUSED);
    await until(() => gateway.count('user.login') === 4);
  });

  it.each([
    ['CTP:不合法的登录', 1],
    ['CTP:客户端认证失败', 1],
    ['CTP:连续登录失败次数超限，登录被禁止', 1],
    ['CTP:首次登录必须修改密码', 1],
    ['CTP:交易所未连接', 3],
    ['CTP:用户不活跃', 3],
  ])('ends after "%s", and says what nobody watches any more', async (words, tries) => {
    await loseSession(words);
    await until(() => lastNotice()?.title === '自动登录已停止');
    const description = `${words}，请重新登录交易账户；此前监控的 1 个条件单已停止监控`;
    expect(lastNotice()).toMatchObject({ description: `u1：${description}`, stays: 'until-closed' });
    expect(state()).toMatchObject({ connectionOverlay: 'ctp', statusCode: 'login-refused' });
    expect(state().statusMessage).toContain(description);
    expect(gateway.count('user.login')).toBe(1 + tries);
  });

  it('that has ended is made good by a login to the same account alone', async () => {
    await loseSession('CTP:不合法的登录');
    await until(() => lastNotice()?.title === '自动登录已停止');
    const { id } = lastNotice() as FeedbackNotification;
    gateway.answers['user.login'] = takeLogin!;
    for (const userId of ['u2', 'u1']) {
      await run({ type: 'login', userId, password: 'p', siteId: 's1' });
      await until(() => state().isLoggedIn);
      if (userId === 'u2') expect(lastNotice()?.title).toBe('自动登录已停止');
      else await until(() => lastNotice()?.title === '交易账户已重新登录');
      await run({ type: 'logout' });
      await connect();
    }
    expect(lastNotice()).toMatchObject({ id });
  });

  it('waits until the gateway, which tries by itself, asks for one', async () => {
    await login();
    const away = { ...READY, trader_connected: false, trader_logged_in: false, trader_ready: false };
    gateway.push('connection.status', away);
    gateway.push('error', { context: 'Login', error_id: 7, message: 'CTP:还没有初始化' });
    await until(() => state().statusMessage.includes('还没有初始化'));
    expect(gateway.count('user.login')).toBe(1);
    gateway.push('connection.status', REFUSED);
    await until(() => gateway.count('user.login') === 2);
  });
});

describe('another account', () => {
  const other = { type: 'login', userId: 'u2', password: 'p2', siteId: 's1' } as const;
  const EXERCISE = { instrument_id: 'm2609-C-3000', exec_order_sys_id: '7', offset: 'CLOSE' };

  async function failToPrepare(): Promise<void> {
    gateway.answers['user.login'] = ({ req_id }) => {
      gateway.push('user.login.ack', { success: true }, req_id);
      gateway.push('position.update', position(3));
      gateway.push('connection.status', { ...READY, bootstrap_status: 'FAILED', trader_ready: false });
    };
    await connect();
    await run({ ...other, userId: 'u1' });
    await until(() => state().statusCode === 'preparation-failed');
  }

  it('logs in when the login before it could not be prepared', async () => {
    const { 'user.login': takeLogin } = gateway.answers;
    await failToPrepare();
    gateway.answers['user.login'] = takeLogin!;
    const sent = run(other);
    await until(() => gateway.count('user.logout'));
    await sent;
    expect(state()).toMatchObject({ positions: {}, sites: [{ siteId: 's1' }] });
    await until(() => gateway.count('user.login') === 2);
    expect(gateway.last('user.login')?.data).toMatchObject({ user_id: 'u2' });
  });

  it('leaves no such login at the gateway', async () => {
    await failToPrepare();
    const leaving = run({ type: 'logout' });
    await until(() => gateway.count('user.logout'));
    await leaving;
  });

  it.each([{ type: 'logout' } as const, other])(
    'ends a login that has no answer yet: $type',
    async (next) => {
      gateway.answers['user.login'] = () => {};
      await connect();
      await run({ ...other, userId: 'u1' });
      const sent = run(next);
      await until(() => gateway.count('user.logout'));
      await sent;
      if (next === other) await until(() => gateway.last('user.login')?.data.user_id === 'u2');
    },
  );

  it.each([other, { ...other, userId: 'u1', siteId: 's2' }])(
    'sees nothing of a lost session: %o',
    async (next) => {
      await login();
      gateway.push('exec_order.update', EXERCISE);
      await until(() => state().execOrders.length);
      gateway.answers['user.login'] = { success: false, error: { code: '3', message: '不合法的登录' } };
      gateway.push('connection.status', { ...LOGGED_OUT, session_lifecycle: 'LOGIN_REQUIRED' });
      await until(() => state().statusCode === 'login-refused');
      expect(state().execOrders).toHaveLength(1);
      await run(next);
      expect(state()).toMatchObject({ execOrders: [], sites: [{ siteId: 's1' }] });
      expect(gateway.count('user.logout')).toBe(0);
    },
  );
});

describe('leaving', () => {
  it('makes room for another login over the same link', async () => {
    await login();
    const connected = connect();
    await until(() => gateway.count('user.logout'));
    await connected;
    expect(state()).toMatchObject({ isLoggedIn: false, wsStatus: 'connected', sites: [{ siteId: 's1' }] });
    expect(gateway.addresses).toHaveLength(1);
  });

  it('logs out before the link closes, and leaves nothing behind', async () => {
    await login();
    const leaving = run({ type: 'logout' });
    await until(() => !state().isLoggedIn);
    await leaving;
    expect(state()).toMatchObject({ wsStatus: 'disconnected', positions: {}, sites: [] });
    expect(batches.at(-1)).toEqual({ ticks: [], reset: true });
  });

  it('lets the next login wait for its end, and connect then', async () => {
    await login();
    gateway.answers['user.logout'] = {};
    const leaving = run({ type: 'logout' }).catch(() => {});
    const connected = connect();
    await until(() => gateway.addresses.length === 2);
    await Promise.all([leaving, connected]);
    expect(state()).toMatchObject({ isLoggedIn: false, wsStatus: 'connected', sites: [{ siteId: 's1' }] });
  });

  it('takes the stop orders that the user counted on for nobody else’s', async () => {
    const showStop = async (status: string) => {
      const stop = { conditional_order_id: '1', instrument_id: 'rb2610', side: 'SELL_STP', offset: 'CLOSE' };
      gateway.answers['conditional_order.query'] = () =>
        gateway.push('conditional_order.snapshot', { items: [{ ...stop, status }] });
      await login();
      await until(() => state().conditionalOrders.length);
    };
    await showStop('WAITING');
    const leaving = run({ type: 'logout' });
    await until(() => !state().isLoggedIn);
    await leaving;
    await showStop('REJECTED');
    expect(feedback.filter((message) => 'title' in message && message.title.startsWith('条件单'))).toEqual(
      [],
    );
  });

  it('takes nothing that is still told of the account for the next one', async () => {
    await login();
    const leaving = run({ type: 'logout' });
    await until(() => !state().isLoggedIn);
    await leaving;
    await connect();
    gateway.push('position.update', position(3));
    // A login that the gateway has finished only after he had gone.
    gateway.push('connection.status', { ...READY, session_generation: 2 });
    gateway.push('site.list.ack', { ...SITES, site_id: 's2' });
    await until(() => state().currentSiteId === 's2');
    expect(state()).toMatchObject({ positions: {}, isLoggedIn: false, isInitializing: false });
  });

  it('leaves a reversal to the next start that the end of the terminal cuts short', async () => {
    await login();
    const rb = { instrument_id: 'rb2610', exchange_id: 'SHFE' };
    const item = { ...rb, is_trading: true, max_limit_order_volume: 500, price_tick: 1 };
    gateway.push('position.update', { ...position(3), ...rb, hedge_flag: 'SPECULATION', today_position: 3 });
    gateway.push('instrument.list', { items: [item], batch_offset: 0, is_last: true, session_generation: 1 });
    gateway.push('md.tick', { ...rb, last_price: 3500, bid_price1: 3499, ask_price1: 3501 });
    await until(() => state().instruments.length && runtime.getLatestMarketData().length);
    const target = { instrumentId: 'rb2610', exchangeId: 'SHFE', sourceDirection: 'LONG' } as const;
    const planned = buildReversePositionPlan({ ...state(), ...target, maxVolume: 500 });
    if (!planned.ok) throw new Error(planned.reason);
    const input = { ...target, hedgeFlag: 'SPECULATION', priceMode: 'opponent', expectedPlan: planned.plan };
    void run({ type: 'start-reverse-position', input });
    await until(() => state().reversePositionTasks.length);
    const ending = runtime.shutdown();
    await until(() => !state().isLoggedIn);
    await ending;
    expect(saveReversePositionTasks.mock.lastCall?.[0]).toMatchObject([{ status: 'submitting_close_batch' }]);
  });

  /** Two orders are on their way to new prices: both cancels are out. */
  async function amendOrders() {
    await login();
    const rb = { instrument_id: 'rb2610', exchange_id: 'SHFE' };
    const terms = { direction: 'BUY', offset: 'OPEN', price_type: 'LIMIT', price: 3500 };
    const order = { ...rb, ...terms, order_sys_id: '7', volume_total_original: 1 };
    gateway.answers['order.inforate.check'] = { success: true };
    gateway.answers['order.cancel'] = { success: true };
    const item = { ...rb, is_trading: true, max_limit_order_volume: 500, price_tick: 1 };
    gateway.push('instrument.list', { items: [item], batch_offset: 0, is_last: true, session_generation: 1 });
    const other = { ...order, order_sys_id: '8', price: 3400 };
    for (const each of [order, other]) gateway.push('order.update', { ...each, order_status: 'SUBMITTED' });
    await until(() => state().orders.length === 2 && state().instruments.length);
    const cancelInput = { orderSysId: '7', instrumentId: 'rb2610', exchangeId: 'SHFE' };
    void run({ type: 'reprice-order', input: { cancelInput, newPrice: 3490 } });
    void run({
      type: 'reprice-order',
      input: { cancelInput: { ...cancelInput, orderSysId: '8' }, newPrice: 3390 },
    });
    await until(() => gateway.count('order.cancel') === 2);
    return { order, other };
  }

  it('lets all orders come to their new prices before the terminal ends', async () => {
    const { order, other } = await amendOrders();
    const ending = runtime.shutdown();
    gateway.push('order.update', { ...other, order_status: 'CANCELED' });
    await until(() => gateway.count('order.new'));
    // A broker may take that long to release the lots of a cancelled order.
    const releasedAt = Date.now() + 5000;
    await until(() => Date.now() > releasedAt);
    // The windows are still there, and one asks the gateway to put an order in the place of others.
    const terms = { instrumentId: 'rb2610', exchangeId: 'SHFE', price: 3500, volume: 1 };
    const newOrder = { ...terms, direction: 'SHORT', offset: 'CLOSETODAY' } as const;
    const input = { cancelOrderIds: ['9'], newOrder, replaceIntentId: 'last' };
    gateway.answers['order.replace'] = { success: true };
    void run({ type: 'replace-close-orders', input });
    gateway.push('order.update', { ...order, order_status: 'CANCELED' });
    await until(() => gateway.count('order.new') === 2);
    expect(gateway.last('order.new')?.data).toMatchObject({ price: 3490 });
    const answeredAt = Date.now() + 1000;
    await until(() => Date.now() > answeredAt);
    expect(gateway.count('user.logout')).toBe(0);
    gateway.push('order.replace.update', { replace_intent_id: 'last', phase: 'SUBMITTED', accepted: true });
    await until(() => gateway.count('user.logout'));
    await ending;
  });

  it('gives an order up that never comes to its new price, and logs out all the same', async () => {
    await amendOrders();
    const askedAt = Date.now();
    await Promise.all([runtime.shutdown(), until(() => gateway.count('user.logout'))]);
    expect(Date.now() - askedAt).toBeLessThan(13_000);
  });

  it('does not wait for a gateway that says nothing', async () => {
    await login();
    gateway.answers['user.logout'] = () => {};
    const leaving = run({ type: 'logout' }).catch((error: Error) => error.message);
    await until(() => !state().isLoggedIn);
    expect(await leaving).toBe('CTP logout ack timed out after 1500ms');
  });

  it('follows every change of the password, whose result stays', async () => {
    gateway.answers['user.change_password'] = { success: true };
    await connect();
    const passwords = { userId: 'u1', oldPassword: 'p1', newPassword: 'p2', siteId: 's1' };
    await run({ type: 'change-password', ...passwords });
    await until(() => gateway.count('user.logout'));
    await until(() => state().wsStatus === 'disconnected');
    expect(state()).toMatchObject({ isLoggedIn: false, passwordChangeResult: { id: 1, success: true } });
    expect(saveCredentials).not.toHaveBeenCalled();
    expect(gateway.last('user.login')?.data).toMatchObject({ password: 'p1', start_md: false });
  });
});

describe('a password that must be changed before the first login', () => {
  const change = {
    type: 'change-password',
    userId: 'u1',
    oldPassword: 'p1',
    newPassword: 'p2',
    siteId: 's1',
  };

  beforeEach(async () => {
    gateway.answers['user.login'] = { success: false, error: { message: 'CTP:首次登录必须修改密码' } };
    await connect();
    await run(change as TradingCommand);
    await until(() => gateway.count('user.change_password'));
  });

  it('is changed, with no session to leave afterwards', async () => {
    gateway.push('user.change_password.ack', { success: true });
    await until(() => state().passwordChangeResult.success);
    expect([feedback, gateway.count('user.logout')]).toEqual([[], 0]);
  });

  it('is told of as in doubt to whoever logs in before the answer', async () => {
    await run({ type: 'login', userId: 'u1', password: 'p1', siteId: 's1' });
    gateway.push('user.change_password.ack', { success: true });
    await until(() => state().statusCode === 'login-refused');
    expect(state().passwordChangeResult).toMatchObject({ id: 1, success: false, isUnknown: true });
  });

  it('does not lock the login when no answer comes', async () => {
    await until(() => state().passwordChangeResult.success === false);
    expect(state().passwordChangeResult.errorMsg).toContain('结果未知');
    gateway.answers['user.login'] = { success: true };
    await connect();
    await run({ type: 'login', userId: 'u1', password: 'p2', siteId: 's1' });
  });
});

describe('a window that goes', () => {
  it('takes its instruments and its open strategy batch along, not those of others', async () => {
    await login();
    for (const sender of [1, 2]) {
      await run({ type: 'sync-market-owner', ownerId: 'list', symbols: [`IF250${sender}`] }, sender);
    }
    await run({ type: 'begin-strategy-batch', batchId: 'b1' }, 1);
    gateway.answers['order.inforate.check'] = { success: true };
    const terms = { exchangeId: 'SHFE', direction: 'LONG', offset: 'OPEN', volume: 1, price: 3500 } as const;
    const leg = { ...terms, instrumentId: 'rb2610', batchId: 'b1', clientOrderId: 'leg' };
    const placed = run({ type: 'place-order', input: leg }, 1);
    await until(() => gateway.count('order.new'));
    await placed;
    gateway.push('order.update', {
      client_order_id: 'leg',
      instrument_id: 'rb2610',
      direction: 'BUY',
      offset: 'OPEN',
      order_status: 'SUBMITTED',
      order_sys_id: '7',
      exchange_id: 'SHFE',
      volume_total_original: 1,
    });
    await until(() => state().orders.length);
    expect(gateway.count('query.account')).toBe(0);
    runtime.clearSender(1);
    await until(() => gateway.count('query.account'));
    await until(() => gateway.count('md.unsubscribe'));
    expect(gateway.last('md.unsubscribe')?.data).toEqual({ symbols: ['IF2501'] });
  });
});

describe('publishing', () => {
  it('merges the changes of a tenth of a second into one patch', async () => {
    await connect();
    await until(() => patches.length);
    patches.length = 0;
    await run({ type: 'login', userId: 'u1', password: 'p1', siteId: 's1' });
    await until(() => patches.some(({ isLoggedIn }) => isLoggedIn));
    expect(patches.length).toBeLessThan(4);
    expect(feedback).toEqual([]);
  });
});
