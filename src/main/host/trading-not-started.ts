import type { ShellWindow } from '@/desktop-shell';
import type { TradingHost, TradingHostOptions } from './trading-host';
import { sendToWindow } from './windows/send-to-window';

const NOT_STARTED = 'CTP runtime 尚未启动';

function refuse(): never {
  throw new Error(NOT_STARTED);
}

/** Stands where the trading runtime will be: every command is refused, and the windows say so. */
export function createTradingHost(_options: TradingHostOptions): TradingHost {
  return {
    handlers: {
      getCtpRuntimeEndpoint: () => ({
        host: '',
        port: 0,
        gatewayDisabled: true,
        sitesCatalogStatus: 'idle',
        orderSubmissionMode: 'fire-and-forget',
      }),
      subscribeCtp: refuse,
      invokeCtp: refuse,
      sendCtp: (win: ShellWindow) =>
        sendToWindow(win, 'onCtpFeedback', {
          type: 'notification',
          title: 'CTP 操作失败',
          description: NOT_STARTED,
          tone: 'error',
        }),
      unsubscribeCtp: () => {},
      replyCtpRisk: () => {},
    },
    start: () => {},
    clearCtpSender: () => {},
    getGatewayLogPath: () => null,
    shutdown: async () => {},
  };
}
