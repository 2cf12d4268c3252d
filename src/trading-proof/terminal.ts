import type { UnsettledTransfer } from '@/ctp-trading/requests/bank-transfer';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { DesktopShell, ShellWindow } from '@/desktop-shell';
import type { GatewayMessage } from '@/gateway-protocol/message';
import { DEMO_TRADING_LOGIN } from '@/local-market/gateway/demo-login';
import { TradingBridge } from '@/main/trading/bridge/trading-bridge';
import { createNodeWebSocket, type GatewaySocket } from '@/main/trading/connection/gateway-socket';
import { CtpMainRuntime } from '@/main/trading/runtime/ctp-main-runtime';
import type { CtpMainRuntimeOptions, RuntimeStorage } from '@/main/trading/runtime/runtime-options';
import { DeskWindow } from './desk-window';
import { complete, waitUntil } from './fake-time';

export const HOST = '127.0.0.1';

type RuntimeOptions = Pick<
  CtpMainRuntimeOptions,
  'logger' | 'observeError' | 'addBreadcrumb' | 'isOrderAckWaitEnabled'
>;

export interface TerminalOptions extends Partial<RuntimeOptions> {
  readonly port: number;
  readonly token: string;
  readonly storage?: Partial<RuntimeStorage>;
  /** Comes between the link and the terminal. */
  readonly disturb?: (socket: GatewaySocket) => GatewaySocket;
}

const createStorage = (transfers = new Map<string, UnsettledTransfer | undefined>()): RuntimeStorage => ({
  saveCredentials: () => {},
  readThresholdConfig: () => ({}),
  saveThresholdConfig: () => {},
  readReversePositionTasks: () => [],
  saveReversePositionTasks: () => {},
  readAwaitedOrders: () => ({ stops: [], execOrders: [] }),
  saveAwaitedOrders: () => {},
  readUnsettledTransfer: (account) => transfers.get(account),
  saveUnsettledTransfer: (account, transfer) => transfers.set(account, transfer),
});

const SILENT = { debug: () => {}, info: () => {}, warn: () => {}, error: () => {} };

export type Terminal = ReturnType<typeof openTerminal>;

/** The trading side of the main process, as the app puts it together, with two windows. */
export function openTerminal(options: TerminalOptions) {
  const { port, token, storage, disturb = (socket) => socket, ...others } = options;
  const shellWindows: ShellWindow[] = [];
  const bridge = new TradingBridge({
    shell: {
      windows: { all: () => shellWindows, focused: () => shellWindows[0] ?? null },
    } as unknown as DesktopShell,
    getAppWindow: () => shellWindows[0] ?? null,
  });
  const requests: GatewayMessage[] = [];
  const runtime = new CtpMainRuntime({
    ...bridge.publishers,
    logger: SILENT,
    isOrderAckWaitEnabled: () => false,
    ...others,
    createSocket(url) {
      const socket = disturb(createNodeWebSocket(url));
      const { send } = socket;
      return Object.assign(socket, {
        send(text: string) {
          requests.push(JSON.parse(text));
          send(text);
        },
      });
    },
    gatewayEndpoint: { host: HOST, port, token },
    storage: { ...createStorage(), ...storage },
    orderAckTimeoutMs: 1500,
  });
  bridge.setRuntime(runtime);
  const windows = [1, 2].map((id) => new DeskWindow(id, bridge)) as [DeskWindow, DeskWindow];
  for (const window of windows) {
    shellWindows.push(window.shellWindow);
    window.open();
  }
  const [main] = windows;

  return {
    runtime,
    bridge,
    windows,
    requests,
    /** As the trader does it: connects, logs in, and confirms the statement if there is one. */
    async login({ userId, password } = DEMO_TRADING_LOGIN): Promise<void> {
      const connect = () => complete(main.invoke({ type: 'connect', host: HOST, port }));
      // As a trader would.
      await connect().catch(connect);
      main.send({ type: 'login', userId, password, siteId: 'huacheng_sim' });
      const isAsked = ({ settlement }: TradingState) => settlement.visible && !settlement.loading;
      const isOver = () => main.state.isLoggedIn || isAsked(main.state);
      for (let tries = 0; tries < 3 && !main.state.isLoggedIn; tries += 1) {
        await waitUntil(isOver);
        if (isAsked(main.state)) main.send({ type: 'confirm-settlement' });
        await waitUntil(() => main.state.isLoggedIn, 1000);
      }
      if (!main.state.isLoggedIn) throw new Error(`No login: ${main.state.statusMessage}`);
    },
    close: () => runtime.dispose(),
  };
}
