import { once } from 'node:events';
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { CtpFeedback } from '@/bridge';
import type { StateUpdate } from '@/ctp-trading/replica/state-update';
import type { TradingCommand } from '@/ctp-trading/requests/trading-command';
import { DEFAULT_TRADING_STATE } from '@/ctp-trading/state/trading-state';
import { dataPathsOf } from '../host/storage/data-paths';
import { createFakeShell } from '../host/testing/fake-shell';
import type { TradingHost, TradingHostOptions } from '../host/trading-host';
import { TradingBridge } from './bridge/trading-bridge';
import { gatewayExecutable } from './gateway/gateway-folder';
import type { CtpMainRuntime } from './runtime/ctp-main-runtime';
import { createTradingHost } from './trading-host';

const order: TradingCommand = {
  type: 'place-order',
  input: {
    instrumentId: 'rb2610',
    exchangeId: 'SHFE',
    direction: 'LONG',
    offset: 'OPEN',
    price: 3500,
    volume: 1,
  },
};
const loud: CtpFeedback = {
  type: 'notification',
  title: '',
  description: '',
  tone: 'error',
  sound: 'orderRejected',
};

beforeEach(() => {
  for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
});
afterEach(() => vi.restoreAllMocks());

function openWindows() {
  const { shell: fake, windows } = createFakeShell();
  const shell = { ...fake, windows: { ...fake.windows, focused: () => null } };
  const [main, second] = [shell.windows.create({}), shell.windows.create({})];
  const messages = (index: number, channel: string) =>
    windows[index]!.sent.filter(([name]) => name === channel).map(([, payload]) => payload);
  return { shell, main, second, messages };
}

describe('the trading host', () => {
  let userData: string;
  let window: ReturnType<typeof openWindows>;
  let isQuitting: boolean;

  function createHost(webOrigin = ''): TradingHost {
    const { shell, main } = window;
    return createTradingHost({
      shell: { ...shell, paths: { resources: join(userData, 'resources') } },
      paths: dataPathsOf(userData),
      webOrigin,
      storage: { readReversePositionTasks: () => [] },
      getAppWindow: () => main,
      hasShutdownStarted: () => isQuitting,
      restartApp: () => {},
    } as unknown as TradingHostOptions);
  }

  beforeEach(() => {
    userData = mkdtempSync(join(tmpdir(), 'trading-'));
    window = openWindows();
    isQuitting = false;
  });
  afterEach(() => rmSync(userData, { recursive: true, force: true }));

  it('without a gateway shows the state and fails commands with a reason', async () => {
    const { main, messages } = window;
    const host = createHost();
    host.start();
    expect(host.handlers.getCtpRuntimeEndpoint(main)).toEqual({
      host: '',
      port: 0,
      gatewayDisabled: true,
      sitesCatalogStatus: 'idle',
      orderSubmissionMode: 'fire-and-forget',
    });
    expect(await host.handlers.subscribeCtp(main)).toEqual({ marketData: [] });
    expect(messages(0, 'ctp:state-patch')).toEqual([{ restart: true, changes: [] } satisfies StateUpdate]);
    const reason = '未连接到服务器，请先登录';
    // The first one's ticket tells of it; the others are asked by the terminal itself.
    const estimate = { type: 'query-order-margin-preview', inputs: [] } as const;
    for (const command of [order as never, estimate]) {
      await expect(host.handlers.invokeCtp(main, command)).rejects.toThrow(reason);
    }
    host.handlers.sendCtp(main, { type: 'refresh-trades' });
    const cancel = { type: 'cancel-order', input: { orderSysId: '1' } } as const;
    await expect(host.handlers.invokeCtp(main, cancel)).rejects.toThrow(reason);
    expect(messages(0, 'ctp:feedback')).toMatchObject([
      { title: 'CTP 操作失败', description: reason, tone: 'error', playSound: false },
    ]);
    await host.shutdown();
    await expect(host.handlers.subscribeCtp(main)).rejects.toThrow('CTP runtime 尚未启动');
  });

  it.skipIf(process.platform === 'win32').each([
    ['is ended with the app', 0],
    ['ends by itself', 1],
    ['ends while the app does', 0],
  ])(
    'starts the gateway with the service’s sites; where it was, nobody is after it %s',
    async (end, complaints) => {
      const service = createServer((_request, response) => response.end('{"code":0,"result":["site"]}'));
      await once(service.listen(0, '127.0.0.1'), 'listening');
      const program = gatewayExecutable(join(userData, 'resources', 'zent-td-local'));
      mkdirSync(dirname(program), { recursive: true });
      writeFileSync(program, '#!/bin/sh\necho $$ > pid; echo token > .morix_token; exec sleep 60\n', {
        mode: 0o755,
      });
      const host = createHost(`http://127.0.0.1:${(service.address() as AddressInfo).port}`);
      const endpoint = () => host.handlers.getCtpRuntimeEndpoint(window.main);
      host.start();
      await vi.waitFor(() => expect(endpoint().port).toBeGreaterThan(0), 5000);
      expect(endpoint()).toMatchObject({
        host: '127.0.0.1',
        gatewayDisabled: false,
        sitesCatalogStatus: 'ready',
      });
      service.close();
      const pid = Number(readFileSync(join(userData, 'ctp-runtime', 'pid'), 'utf8'));
      isQuitting = end === 'ends while the app does';
      if (end === 'is ended with the app') await host.shutdown();
      else process.kill(pid);
      await vi.waitFor(() => expect(endpoint()).toMatchObject({ host: '', port: 0 }));
      await vi.waitFor(() => expect(() => process.kill(pid, 0)).toThrow('ESRCH'));
      const printed = vi.mocked(console.error).mock.calls.map(([text]) => String(text));
      expect(printed.filter((text) => text.startsWith('CTP gateway exited'))).toHaveLength(complaints);
      await host.shutdown();
    },
  );
});

describe('the trading bridge', () => {
  const execute = vi.fn(async () => {});
  const clearSender = vi.fn();

  async function openBridge() {
    const desk = openWindows();
    const bridge = new TradingBridge({ shell: desk.shell, getAppWindow: () => desk.main });
    bridge.setRuntime({
      getSnapshot: () => DEFAULT_TRADING_STATE,
      getLatestMarketData: () => [],
      execute,
      clearSender,
    } as unknown as CtpMainRuntime);
    await bridge.handlers.subscribeCtp(desk.main);
    await bridge.handlers.subscribeCtp(desk.second);
    return { ...desk, bridge };
  }

  it('tells errors to every window and good news to one, and makes one sound', async () => {
    const { bridge, messages } = await openBridge();
    bridge.publishers.publishFeedback(loud);
    bridge.publishers.publishFeedback({ ...loud, tone: 'success' });
    bridge.publishers.publishFeedback({ type: 'sound', sound: 'orderFilled' });
    expect(messages(0, 'ctp:feedback')).toMatchObject([
      { playSound: true },
      { tone: 'success' },
      { type: 'sound' },
    ]);
    expect(messages(1, 'ctp:feedback')).toMatchObject([{ playSound: false }]);
  });

  it('tells good news to a window that can be seen', async () => {
    const { bridge, main, second, messages } = await openBridge();
    const heard = () => [messages(0, 'ctp:feedback').length, messages(1, 'ctp:feedback').length];
    await main.minimize();
    bridge.publishers.publishFeedback({ ...loud, tone: 'success' });
    expect(heard()).toEqual([0, 1]);
    await second.minimize();
    bridge.publishers.publishFeedback({ ...loud, tone: 'success' });
    expect(heard()).toEqual([1, 1]);
  });

  it.each([
    [order, { code: 'LOCK_PLAN_STALE' }, '持仓或锁仓状态已变化，请刷新持仓后重新确认'],
    [order, { code: 'NEW_CODE', message: '原文' }, '原文'],
    [{ type: 'cancel-order' }, { code: 'LOCK_PLAN_STALE', message: '原文' }, '原文'],
  ])('words a failure of %j', async (command, failure, text) => {
    const { bridge, main } = await openBridge();
    execute.mockRejectedValueOnce(failure);
    await expect(bridge.handlers.invokeCtp(main, command as never)).rejects.toThrow(text);
  });

  it.each([
    ['not sent', async () => null, ['rb2610：未发出']],
    ['refused', async () => ({ success: false, errorMessage: '资金不足' }), ['rb2610：资金不足']],
    ['not possible', () => Promise.reject(new Error('未登录')), ['未登录']],
    ['taken', async () => ({ success: true }), []],
    ['in doubt', async () => ({ success: false, errorCode: 'ORDER_SUBMISSION_UNKNOWN' }), []],
  ])('tells the other windows when an order was %s whose own window is gone', async (_fate, answer, told) => {
    const { bridge, second, messages } = await openBridge();
    execute.mockImplementationOnce(async () => {
      bridge.clearSender(second.id);
      return answer() as never;
    });
    await Promise.allSettled([bridge.handlers.invokeCtp(second, order as never)]);
    const descriptions = messages(0, 'ctp:feedback').map(
      (notice) => (notice as { description: string }).description,
    );
    expect(descriptions).toEqual(told);
  });

  it.each([
    ['set-conditional-order-enabled', { conditionalId: 'a', enabled: true }, '启动条件单：未连接'],
    ['delete-conditional-order', { conditionalId: 'a' }, '删除条件单：未连接'],
    ['cancel-exec-order', { instrumentId: 'm2609C3000' }, 'm2609C3000 撤销行权：未连接'],
  ])('tells the other windows of a refused %s whose own window is gone', async (type, input, told) => {
    const { bridge, second, messages } = await openBridge();
    execute.mockImplementationOnce(async () => {
      bridge.clearSender(second.id);
      return { status: 'refused', reason: '未连接' } as never;
    });
    await bridge.handlers.invokeCtp(second, { type, input } as never);
    expect(messages(0, 'ctp:feedback')).toMatchObject([{ description: told }]);
  });

  it('tells a page that is loaded anew what became of the orders of the one before', async () => {
    const { bridge, main, second, messages } = await openBridge();
    bridge.clearSender(second.id);
    execute.mockImplementationOnce(async () => {
      bridge.clearSender(main.id);
      return null as never;
    });
    await bridge.handlers.invokeCtp(main, order as never);
    bridge.publishers.publishFeedback({ ...loud, tone: 'warning', id: 'stop' });
    expect(messages(0, 'ctp:feedback')).toEqual([]);
    for (let times = 0; times < 2; times += 1) await bridge.handlers.subscribeCtp(main);
    expect(messages(0, 'ctp:feedback')).toMatchObject([{ description: 'rb2610：未发出' }, { id: 'stop' }]);
  });

  it('takes the answer to a risk question from the window that was asked, and a vanished window for a no', async () => {
    const { bridge, main, second, messages } = await openBridge();
    const ask = (senderId: number) => bridge.publishers.requestRisk(senderId, {} as never);
    const [first, next] = [ask(main.id), ask(main.id)];
    const [{ requestId }] = messages(0, 'ctp:risk-request') as [{ requestId: string }];
    bridge.handlers.replyCtpRisk(second, requestId, false);
    bridge.handlers.replyCtpRisk(main, requestId, true);
    expect(await first).toBe(true);
    bridge.clearSender(main.id);
    expect(await next).toBe(false);
    expect(await ask(99)).toBe(false);
    expect(clearSender).toHaveBeenCalledWith(main.id);
  });
});
