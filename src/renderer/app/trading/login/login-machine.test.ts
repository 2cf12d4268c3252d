// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { CtpRuntimeEndpoint } from '@/bridge';
import type { CtpSite } from '@/ctp-trading/records/catalog';
import { DEFAULT_TRADING_STATE, type TradingStatePatch } from '@/ctp-trading/state/trading-state';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import { CtpLoginMachine } from './ctp-login-machine';
import { CTP_CONNECTION_ERROR } from './login-messages';

const SITE: CtpSite = { siteId: 's1', siteName: '华宸模拟', brokerId: '9001', isCurrent: false };
const ENDPOINT: CtpRuntimeEndpoint = {
  host: '127.0.0.1',
  port: 4001,
  gatewayDisabled: false,
  sitesCatalogStatus: 'ready',
  orderSubmissionMode: 'ack-wait',
};
const READY: TradingStatePatch = { wsStatus: 'connected', sites: [SITE] };
const SENT: TradingStatePatch = {
  wsStatus: 'connecting',
  statusMessage: '正在登录...',
  statusCode: 'logging-in',
};
const INITIALIZING: TradingStatePatch = {
  wsStatus: 'connected',
  isInitializing: true,
  initializationQuery: 'query.instrument',
  statusMessage: '正在查询合约',
  statusCode: 'preparing',
};
const STATEMENT: TradingStatePatch = {
  initializationQuery: 'settlement.awaiting_user',
  settlement: { content: 'x', loading: false, visible: true, confirmed: false },
};
const REFUSED: TradingStatePatch = {
  wsStatus: 'disconnected',
  statusMessage: '登录失败: CTP:不合法的登录',
  statusCode: 'login-refused',
};
const LINK_LOST: TradingStatePatch = {
  wsStatus: 'disconnected',
  statusMessage: '服务器连接已断开，正在重连...',
  statusCode: 'link-lost',
  connectionOverlay: 'backend',
};

const stops: (() => void)[] = [];
beforeEach(() => {
  vi.useFakeTimers();
  localStorage.clear();
});
afterEach(() => {
  for (const stop of stops.splice(0)) stop();
  vi.useRealTimers();
});

/** A dialog that has just opened over the given trading state. */
function openDialog(initial: TradingStatePatch = {}, endpoint: Partial<CtpRuntimeEndpoint> = {}) {
  const store = new TradingStore({ initialState: initial });
  const running = { ...ENDPOINT, ...endpoint };
  const actions = {
    connect: vi.fn(async (_host: string, _port: number) => store.applyStatePatch(READY)),
    login: vi.fn(() => true),
    changePassword: vi.fn(),
    querySites: vi.fn(),
  };
  const notify = { success: vi.fn(), error: vi.fn() };
  const machine = new CtpLoginMachine({
    bridge: {
      getCtpRuntimeEndpoint: () => running,
      restartCtpGateway: () => {
        if (running.sitesCatalogStatus === 'failed') running.sitesCatalogStatus = 'idle';
      },
      readRememberedCtpLoginAccount: async () => null,
    },
    store,
    sessionRuntime: { sync: vi.fn() },
    actions,
    notify,
  });
  const close = machine.open();
  stops.push(machine.follow(), close);
  const status = () => machine.store.getState().status;
  const logIn = async (password = 'right') => {
    machine.editForm({ account: '8001', password });
    await machine.submitLogin();
  };
  return { machine, close, store, actions, notify, running, status, logIn };
}
const settle = () => vi.advanceTimersByTimeAsync(0);

describe('finding the gateway', () => {
  it('waits for one that is starting, and connects once', async () => {
    const { machine, actions, running, status } = openDialog({}, { port: 0 });
    expect(status()).toMatchObject({ stage: 'connecting', message: '正在获取站点目录...' });
    running.port = 4002;
    await vi.advanceTimersByTimeAsync(1000);
    expect(actions.connect.mock.calls).toEqual([['127.0.0.1', 4002]]);
    expect(status()).toMatchObject({ stage: 'idle', message: '服务器连接成功，请选择站点并登录' });
    expect(machine.store.getState().form).toMatchObject({ port: '4002', siteId: 's1' });
  });

  it('leaves the server to the user where there is no gateway', () => {
    const { actions, status } = openDialog({}, { port: 0, gatewayDisabled: true });
    expect(status()).toMatchObject({ stage: 'idle', message: '请设置服务器后登录', type: 'connected' });
    expect(actions.connect).not.toHaveBeenCalled();
  });

  it('has a gateway without sites started anew each time that it is opened', async () => {
    const { machine, close, running, actions, status } = openDialog(
      {},
      { port: 0, sitesCatalogStatus: 'failed' },
    );
    expect(status()).toMatchObject({ stage: 'connecting', message: '正在获取站点目录...' });
    running.sitesCatalogStatus = 'failed';
    await vi.advanceTimersByTimeAsync(1000);
    const message = '站点获取失败，请检查网络后重新打开登录窗口';
    expect(status()).toMatchObject({ stage: 'idle', message, type: 'error' });
    close();
    // By another window's dialog.
    Object.assign(running, { port: 4002, sitesCatalogStatus: 'ready' });
    stops.push(machine.open());
    await vi.advanceTimersByTimeAsync(1000);
    expect(actions.connect.mock.calls).toEqual([['127.0.0.1', 4002]]);
    expect(status()).toMatchObject({ stage: 'idle', message: '服务器连接成功，请选择站点并登录' });
  });

  it('leaves a session alone until another login is sent', async () => {
    const { actions, logIn } = openDialog({ ...READY, isLoggedIn: true, connectionOverlay: 'ctp' });
    await settle();
    expect(actions.connect).not.toHaveBeenCalled();
    await logIn();
    expect(actions.connect).toHaveBeenCalledOnce();
    expect(actions.login).toHaveBeenCalledOnce();
  });

  it.each([
    ['ready', true],
    ['error', false],
  ])('connects once the session has ended that it was opened over (%s)', async (siteListState, isThere) => {
    const { machine, store, actions } = openDialog({ ...READY, isLoggedIn: true });
    if (!isThere) actions.connect.mockRejectedValueOnce(new Error('no link'));
    store.reset();
    await vi.advanceTimersByTimeAsync(2000);
    // Told late: the failed attempt itself has emptied the list.
    if (!isThere) store.updateSites([]);
    await vi.advanceTimersByTimeAsync(5000);
    expect(actions.connect).toHaveBeenCalledOnce();
    expect(machine.store.getState().siteListState).toBe(siteListState);
  });

  it('lets a gateway rest that was left while the dialog was closed', async () => {
    const { machine, close, store, actions } = openDialog();
    await settle();
    close();
    store.replaceState(DEFAULT_TRADING_STATE);
    await vi.advanceTimersByTimeAsync(5000);
    expect(actions.connect).toHaveBeenCalledOnce();
    stops.push(machine.open());
    await vi.advanceTimersByTimeAsync(5000);
    expect(actions.connect).toHaveBeenCalledTimes(2);
  });

  it('follows edits of the address, the last one only and none that is no address', async () => {
    const { machine, actions } = openDialog();
    await settle();
    for (const port of ['5', '50', '5001']) machine.editForm({ port });
    machine.editForm({ port: '70000' });
    await vi.advanceTimersByTimeAsync(1000);
    expect(actions.connect).toHaveBeenCalledOnce();
    machine.editForm({ server: ' 10.0.0.1 ', port: '5001' });
    await vi.advanceTimersByTimeAsync(499);
    actions.connect.mockRejectedValueOnce(new Error('x'));
    await vi.advanceTimersByTimeAsync(1);
    expect(actions.connect.mock.lastCall).toEqual(['10.0.0.1', 5001]);
    expect(machine.store.getState().connectionSettingsError).toBe(CTP_CONNECTION_ERROR);
  });
});

describe('a login', () => {
  it.each<[string, TradingStatePatch[], object]>([
    ['is pending until the broker answers', [SENT], { stage: 'authenticating', message: '正在登录...' }],
    [
      'goes on with the preparation',
      [SENT, INITIALIZING],
      { stage: 'initializing', message: '正在查询合约' },
    ],
    ['waits for the statement', [SENT, INITIALIZING, STATEMENT], { stage: 'settlement-finalizing' }],
    [
      'is over when the session is ready',
      [SENT, INITIALIZING, { isInitializing: false, isLoggedIn: true }],
      { stage: 'idle', type: 'connected' },
    ],
    ['is refused', [SENT, REFUSED], { stage: 'idle', type: 'error', message: REFUSED.statusMessage }],
    ['is refused before anybody saw it pending', [REFUSED], { stage: 'idle', type: 'error' }],
    [
      'fails in its preparation',
      [
        SENT,
        INITIALIZING,
        { isInitializing: false, statusMessage: '会话初始化失败：X', statusCode: 'preparation-failed' },
      ],
      { stage: 'idle', type: 'error', message: '会话初始化失败：X' },
    ],
    ['loses the gateway while pending', [SENT, LINK_LOST], { type: 'error', message: CTP_CONNECTION_ERROR }],
    [
      'loses the gateway in its preparation',
      [SENT, INITIALIZING, LINK_LOST],
      { type: 'error', message: CTP_CONNECTION_ERROR },
    ],
    [
      'outlives a front that is away for a moment',
      [
        SENT,
        INITIALIZING,
        { wsStatus: 'disconnected', statusMessage: '交易前置已断开', statusCode: 'trader-down' },
        INITIALIZING,
      ],
      { stage: 'initializing' },
    ],
  ])('%s', async (_what, patches, expected) => {
    const { store, status, logIn } = openDialog();
    await settle();
    await logIn();
    for (const patch of patches) store.applyStatePatch(patch);
    expect(status()).toMatchObject(expected);
  });

  it('can be tried again, and is refused again in the same words', async () => {
    const { store, actions, status, logIn } = openDialog();
    await settle();
    for (let attempt = 1; attempt <= 3; attempt += 1) {
      await logIn('wrong');
      expect(status().stage).toBe('authenticating');
      // From the second time on the refusal changes nothing of what the window knows.
      store.applyStatePatch(attempt === 1 ? REFUSED : {});
      expect(status()).toMatchObject({ stage: 'idle', type: 'error' });
    }
    expect([actions.connect.mock.calls.length, actions.login.mock.calls.length]).toEqual([1, 3]);
  });

  it('is not sent without a link, and connects anew for the next one', async () => {
    const { store, actions, status, logIn } = openDialog();
    await settle();
    store.applyStatePatch(LINK_LOST);
    actions.connect.mockRejectedValueOnce(new Error('x'));
    await logIn();
    expect(status()).toMatchObject({ stage: 'idle', type: 'error', message: CTP_CONNECTION_ERROR });
    expect(actions.login).not.toHaveBeenCalled();
    await logIn();
    expect(actions.login).toHaveBeenCalledWith('8001', 'right', 's1');
  });

  it('ends without an error when the statement is declined, and asks for the sites again', async () => {
    const { machine, store, actions, status, logIn } = openDialog();
    await settle();
    await logIn();
    for (const patch of [SENT, INITIALIZING, STATEMENT]) store.applyStatePatch(patch);
    machine.markSettlementCancelRequested();
    store.replaceState(DEFAULT_TRADING_STATE);
    expect(status()).toEqual({
      stage: 'idle',
      type: 'connected',
      isLoading: false,
      message: '',
      code: 'none',
    });
    expect(actions.querySites).toHaveBeenCalledOnce();
    await vi.advanceTimersByTimeAsync(2000);
    expect(actions.connect).toHaveBeenCalledTimes(2);
    expect(machine.store.getState()).toMatchObject({ siteListState: 'ready', form: { siteId: 's1' } });
  });

  it('is sent although the storage is full', async () => {
    const { actions, logIn } = openDialog();
    await settle();
    const setItem = vi.fn(() => {
      throw new DOMException('full', 'QuotaExceededError');
    });
    vi.stubGlobal('localStorage', { setItem });
    await logIn();
    vi.unstubAllGlobals();
    expect(setItem).toHaveBeenCalled();
    expect(actions.login).toHaveBeenCalledOnce();
  });

  it('of another window is shown as well', () => {
    const { store, status } = openDialog(READY);
    store.applyStatePatch(INITIALIZING);
    expect(status()).toMatchObject({ stage: 'initializing', isLoading: true });
  });

  it('needs a site with a clean broker id, an account and a password', async () => {
    const { machine, store, actions } = openDialog();
    await settle();
    store.applyStatePatch({ sites: [{ ...SITE, brokerId: '9001 ' }] });
    await machine.submitLogin();
    expect(machine.store.getState().fieldErrors).toEqual({
      siteId: '登录失败：CTP站点brokerId包含非法字符',
      account: '请输入资金账号',
      password: '请输入交易密码',
    });
    expect(actions.login).not.toHaveBeenCalled();
  });

  it('leaves the account behind, when that is wanted, and never the password', async () => {
    const first = openDialog();
    await settle();
    await first.logIn('secret');
    expect(openDialog().machine.store.getState().form).toMatchObject({ account: '8001', password: '' });
    expect(Object.values({ ...localStorage })).toEqual(expect.not.arrayContaining(['secret']));
    expect(Object.values({ ...localStorage })).toContain('8001');

    const second = openDialog();
    await settle();
    second.machine.editForm({ rememberAccount: false });
    await second.logIn();
    const { form } = openDialog().machine.store.getState();
    expect(form).toMatchObject({ account: '', rememberAccount: false });
  });
});

describe('a change of password', () => {
  const change = { account: '8001', oldPassword: 'old', newPassword: 'new', confirmPassword: 'new' };
  const result = (id: number, success: boolean, errorMsg = '', isUnknown = false) => ({
    passwordChangeResult: { id, success, errorMsg, isUnknown },
  });

  it.each<[string, TradingStatePatch[], string]>([
    [
      'refused by the broker',
      [result(1, false, 'CTP:不合法的登录')],
      '密码修改失败: CTP:不合法的登录\n（密码错误）',
    ],
    ['whose old password is wrong', [SENT, REFUSED], '密码修改失败: 登录失败: CTP:不合法的登录'],
    ['of which nobody knows', [result(1, false, '密码可能已经修改', true)], '密码可能已经修改'],
    ['that loses the gateway', [SENT, LINK_LOST], `密码修改失败: ${CTP_CONNECTION_ERROR}`],
  ])('%s says so and can be tried again', async (_what, patches, message) => {
    const { machine, store, actions, status } = openDialog();
    await settle();
    machine.editPasswordForm(change);
    await machine.submitPasswordChange();
    expect(status().stage).toBe('changing-password');
    for (const patch of patches) store.applyStatePatch(patch);
    expect(status()).toMatchObject({ stage: 'idle', type: 'error', message });
    await machine.submitPasswordChange();
    expect(actions.changePassword).toHaveBeenCalledTimes(2);
  });

  it('that worked is told once, though the result is published again', async () => {
    const { machine, store, notify } = openDialog();
    await settle();
    machine.setIsChangePasswordOpen(true);
    machine.editPasswordForm(change);
    await machine.submitPasswordChange();
    store.applyStatePatch(result(1, true));
    store.applyStatePatch(result(1, true));
    expect(notify.success).toHaveBeenCalledOnce();
    expect(machine.store.getState()).toMatchObject({
      isChangePasswordOpen: false,
      passwordForm: { account: '', oldPassword: '' },
    });
  });

  it('in doubt is told of beside the login that has not waited for it', async () => {
    const { machine, store, notify, status, logIn } = openDialog();
    await settle();
    await logIn('old');
    store.applyStatePatch({ ...SENT, ...result(1, false, '密码可能已经修改', true) });
    expect(notify.error).toHaveBeenCalledWith('密码可能已经修改');
    expect(status().stage).toBe('authenticating');
    store.applyStatePatch(REFUSED);
    expect(status()).toMatchObject({ type: 'error', message: REFUSED.statusMessage });
    expect(machine.store.getState().passwordChangeError).toBe('');
  });

  it('begins anew for another account of the login form, and else goes on as it was left', () => {
    const { machine } = openDialog();
    const reopen = (account: string) => {
      machine.setIsChangePasswordOpen(false);
      machine.editForm({ account });
      machine.setIsChangePasswordOpen(true);
      return machine.store.getState().passwordForm;
    };
    expect(reopen('8001')).toMatchObject({ account: '8001', oldPassword: '' });
    machine.editPasswordForm({ ...change, account: '8005' });
    expect(reopen('8001')).toEqual({ ...change, account: '8005' });
    expect(reopen('8002')).toMatchObject({ account: '8002', oldPassword: '', newPassword: '' });
  });

  it('reaches the broker, as a login does, under the account in plain characters', async () => {
    const { machine, actions } = openDialog();
    await settle();
    machine.editPasswordForm({ ...change, account: '８００１ ' });
    await machine.submitPasswordChange();
    expect(actions.changePassword).toHaveBeenCalledWith('8001', 'old', 'new', 's1');
    const login = openDialog();
    await settle();
    login.machine.editForm({ account: '８００１', password: 'right' });
    await login.machine.submitLogin();
    expect(login.actions.login).toHaveBeenCalledWith('8001', 'right', 's1');
    expect(localStorage.getItem('ctp_username')).toBe('8001');
  });

  it.each([
    [{ confirmPassword: 'other' }, '两次输入的新密码不一致'],
    [{ newPassword: 'old', confirmPassword: 'old' }, '新密码不能与旧密码相同'],
    [{ account: '' }, '请输入simnow账号'],
  ])('with %o is not sent', async (fields, message) => {
    const { machine, actions } = openDialog();
    await settle();
    machine.editPasswordForm({ ...change, ...fields });
    await machine.submitPasswordChange();
    expect(machine.store.getState().passwordChangeError).toBe(message);
    expect(actions.changePassword).not.toHaveBeenCalled();
  });
});
