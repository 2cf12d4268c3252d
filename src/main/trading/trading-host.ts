import { countWatchedStops } from '@/ctp-trading/orders/count-watched-stops';
import { writeMainLog } from '../host/log/main-log';
import type { TradingHost, TradingHostOptions } from '../host/trading-host';
import { TradingBridge } from './bridge/trading-bridge';
import { createNodeWebSocket } from './connection/gateway-socket';
import { GatewayKeeper } from './gateway/gateway-keeper';
import { addRuntimeBreadcrumb, observeRuntimeError, tradingLogger } from './host-reports';
import { CtpMainRuntime } from './runtime/ctp-main-runtime';

const DEFAULT_ORDER_ACK_TIMEOUT_MS = 1500;

const isOrderAckWaitEnabled = () => process.env.ORDER_ACK_WAIT_ENABLED === '1';

/** Brings up the gateway and the trading runtime, and opens them to the windows. */
export function createTradingHost(options: TradingHostOptions): TradingHost {
  const bridge = new TradingBridge(options);
  const gateway = new GatewayKeeper(options, () => runtime?.leaveEndedGateway());
  let runtime: CtpMainRuntime | undefined = createCtpRuntime();
  bridge.setRuntime(runtime);

  function createCtpRuntime(): CtpMainRuntime {
    return new CtpMainRuntime({
      ...bridge.publishers,
      createSocket: createNodeWebSocket,
      ...(gateway.endpoint && { gatewayEndpoint: gateway.endpoint }),
      storage: options.storage,
      logger: tradingLogger,
      observeError: observeRuntimeError,
      addBreadcrumb: addRuntimeBreadcrumb,
      isOrderAckWaitEnabled,
      orderAckTimeoutMs: Number(process.env.ORDER_ACK_TIMEOUT_MS) || DEFAULT_ORDER_ACK_TIMEOUT_MS,
    });
  }

  async function start(): Promise<void> {
    const started = await gateway.start();
    const previous = runtime;
    if (!started || !previous || options.hasShutdownStarted()) return;
    const next = createCtpRuntime();
    next.takeOwners(previous);
    runtime = next;
    bridge.setRuntime(next);
    // Both write the same journal of reversals: the old one may not go on.
    await previous.dispose();
  }

  async function endRuntime(): Promise<void> {
    await runtime?.shutdown().catch((error: unknown) => {
      writeMainLog('warn', 'Application cleanup failed during shutdown', error);
    });
    runtime = undefined;
    bridge.setRuntime(undefined);
  }

  return {
    handlers: {
      ...bridge.handlers,
      getCtpRuntimeEndpoint: () => ({
        host: gateway.endpoint?.host ?? '',
        port: gateway.endpoint?.port ?? 0,
        gatewayDisabled: gateway.isDisabled(),
        sitesCatalogStatus: gateway.sitesCatalogStatus,
        orderSubmissionMode: isOrderAckWaitEnabled() ? 'ack-wait' : 'fire-and-forget',
      }),
      restartCtpGateway: () => {
        if (gateway.sitesCatalogStatus === 'failed') void start();
      },
    },
    start: () => void start(),
    clearCtpSender: (windowId) => bridge.clearSender(windowId),
    isTrading() {
      const state = runtime?.getSnapshot();
      return state !== undefined && (state.isLoggedIn || state.isInitializing);
    },
    countWatchedStops: () => (runtime ? countWatchedStops(runtime.getSnapshot()) : 0),
    getGatewayLogPath: () => gateway.logPath ?? null,
    async shutdown() {
      bridge.declineRisks();
      await endRuntime();
      await gateway.stop();
    },
  };
}
