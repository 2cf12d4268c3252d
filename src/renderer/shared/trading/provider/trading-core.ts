import { CtpOrderRuntime } from '@/ctp-trading/orders/ctp-order-runtime';
import { isUnknownFate } from '@/ctp-trading/orders/gateway-order-errors';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import { MarketDataBus } from '../quotes/market-data-bus';
import { CtpSessionRuntime } from '../state/ctp-session-runtime';
import { formatOrderDetail } from '../state/order-detail';
import { appendRuntimeLog } from '../state/runtime-log';
import { tradingLogger } from '../state/trading-logger';
import { createCtpElectronCommandTransport } from '../transports/command-transport';
import { createCtpElectronOrderTransport } from '../transports/order-transport';
import { createCtpElectronQueryTransport } from '../transports/query-transport';
import { createCtpElectronSessionTransport } from '../transports/session-transport';
import { createOrderEntry } from './order-entry';
import { createTradingActions } from './trading-actions';

export type TradingCore = ReturnType<typeof createTradingCore>;

/** What trading in a window consists of; made once, before the window has heard of any state. */
export function createTradingCore() {
  const store = new TradingStore({
    logger: { error: (message, error) => tradingLogger.error(message, { error }) },
  });
  const sessionRuntime = new CtpSessionRuntime(createCtpElectronSessionTransport());
  const orderRuntime = new CtpOrderRuntime(
    createCtpElectronOrderTransport({
      onPlaced: (order, error) => {
        const price = order.priceType === 'MARKET' ? '市价' : order.price;
        const detail = formatOrderDetail({ ...order, price });
        if (!error) appendRuntimeLog('下单', detail);
        else if (isUnknownFate(error))
          appendRuntimeLog('委托状态未知', `${detail}：${error.message}`, 'warning');
        else appendRuntimeLog('下单失败', `${detail}：${error.message}`, 'error');
      },
    }),
  );
  return {
    store,
    sessionRuntime,
    orderRuntime,
    orderEntry: createOrderEntry(store, orderRuntime),
    marketDataBus: new MarketDataBus(),
    actions: createTradingActions({
      sessionRuntime,
      commands: createCtpElectronCommandTransport(),
      queries: createCtpElectronQueryTransport(),
    }),
  };
}
