import type { BridgeHandlers } from '@/bridge';
import type { ShellWindow } from '@/desktop-shell';

export type TradingHandlers = Pick<
  BridgeHandlers<ShellWindow>,
  'getCtpRuntimeEndpoint' | 'subscribeCtp' | 'unsubscribeCtp' | 'invokeCtp' | 'sendCtp' | 'replyCtpRisk'
>;

/** What the host asks of the trading side of the main process. */
export interface TradingHost {
  readonly handlers: TradingHandlers;
  /** Called once, with the main window on the screen. Reports its failures to the user by itself. */
  start(): void;
  /** The window can no longer be served: whatever is kept for it goes. */
  clearCtpSender(windowId: number): void;
  /** Log file of the running gateway. */
  getGatewayLogPath(): string | null;
  /** Logs out, ends the runtime and then the gateway, within a time limit of its own. */
  shutdown(): Promise<void>;
}
