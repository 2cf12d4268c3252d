import type { BridgeHandlers } from '@/bridge';
import type { DesktopShell, ShellWindow } from '@/desktop-shell';
import type { CtpMainStorage } from './credentials/trading-storage';
import type { DataPaths } from './storage/data-paths';

/** What the trading side of the main process gets from the host. */
export interface TradingHostOptions {
  readonly shell: DesktopShell;
  readonly paths: DataPaths;
  /** Origin of the Quorvane service; empty when there is none. */
  readonly webOrigin: string;
  readonly storage: CtpMainStorage;
  readonly getAppWindow: () => ShellWindow | null;
  /** From then on the end of the gateway is no accident. */
  readonly hasShutdownStarted: () => boolean;
  /** Winds the app up without asking and starts it again. */
  readonly restartApp: () => void;
}

/** What the host asks of the trading side. */
export interface TradingHost {
  readonly handlers: Pick<
    BridgeHandlers<ShellWindow>,
    | 'getCtpRuntimeEndpoint'
    | 'restartCtpGateway'
    | 'subscribeCtp'
    | 'unsubscribeCtp'
    | 'invokeCtp'
    | 'sendCtp'
    | 'replyCtpRisk'
  >;
  /** Called once, with the main window on the screen. Reports its failures to the user by itself. */
  start(): void;
  /** The window can no longer be served: whatever is kept for it goes. */
  clearCtpSender(windowId: number): void;
  /** Whether an account is logged in to trading or about to be, whoever is signed in here. */
  isTrading(): boolean;
  /** How many stop orders are watched no longer than the app runs. */
  countWatchedStops(): number;
  /** Log file of the running gateway. */
  getGatewayLogPath(): string | null;
  /** Logs out, ends the runtime and then the gateway, within a time limit of its own. */
  shutdown(): Promise<void>;
}
