import { describe, expect, it, vi } from 'vitest';
import {
  DEFAULT_TRADING_STATE,
  type TradingState,
  type TradingStatePatch,
} from '@/ctp-trading/state/trading-state';
import { CtpSessionRuntime } from './ctp-session-runtime';
import { selectCtpSessionState } from './session-state';

const trading = (patch: TradingStatePatch): TradingState => ({ ...DEFAULT_TRADING_STATE, ...patch });
const loggedIn = { isLoggedIn: true, wsStatus: 'connected' } as const;

const createTransport = () => ({
  connect: vi.fn(async () => {}),
  login: vi.fn(),
  logout: vi.fn(async () => {}),
});

describe('the session', () => {
  it.each<[string, TradingStatePatch]>([
    ['logged-out', {}],
    ['ready', loggedIn],
    ['recovering', { ...loggedIn, connectionOverlay: 'ctp' }],
    ['logging-in', { ...loggedIn, isInitializing: true }],
    ['connecting', { wsStatus: 'connecting' }],
    ['logged-out', { isLoggedIn: true, wsStatus: 'disconnected' }],
    ['failed', { wsStatus: 'error' }],
  ])('is %s with %o', (status, patch) => {
    expect(selectCtpSessionState(trading(patch)).status).toBe(status);
  });

  it('says what failed, and that another try may help', () => {
    expect(selectCtpSessionState(trading({ wsStatus: 'error' }))).toMatchObject({
      message: '交易服务连接失败',
      error: { code: 'transport-error', retryable: true },
    });
  });

  it('sends one login at a time, and another once the first has ended', () => {
    const transport = createTransport();
    const runtime = new CtpSessionRuntime(transport);
    expect([runtime.login('1', 'x', 's'), runtime.login('1', 'x', 's')]).toEqual([true, false]);
    runtime.sync(trading({ wsStatus: 'disconnected', statusMessage: '登录失败: 密码错误' }));
    expect(runtime.login('1', 'y', 's')).toBe(true);
    runtime.sync(trading(loggedIn));
    expect(runtime.login('2', 'z', 's')).toBe(false);
    expect(transport.login).toHaveBeenCalledTimes(2);
  });

  it('keeps the code of a failure that has one, and passes it on', async () => {
    const transport = createTransport();
    const runtime = new CtpSessionRuntime(transport);
    const error = new Error('加载站点列表超时');
    transport.connect.mockRejectedValue(error);
    await expect(runtime.connect('127.0.0.1', 1)).rejects.toBe(error);
    expect(runtime.getState()).toMatchObject({ message: error.message, error: { code: 'transport-error' } });
    runtime.fail({ code: 'not-connected', message: 'x' });
    expect(runtime.getState()).toMatchObject({ error: { code: 'not-connected' } });
    expect(new CtpSessionRuntime().login('1', 'x', 's')).toBe(false);
  });

  it('tells of changes only', () => {
    const runtime = new CtpSessionRuntime();
    const listener = vi.fn();
    runtime.subscribe(listener);
    runtime.sync(trading(loggedIn));
    runtime.sync(trading({ ...loggedIn, tradingDay: '20260105' }));
    expect(listener).toHaveBeenCalledTimes(1);
  });
});
