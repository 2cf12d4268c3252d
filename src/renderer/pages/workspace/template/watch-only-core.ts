import { CtpOrderRuntime } from '@/ctp-trading/orders/ctp-order-runtime';
import { ctpError } from '@/ctp-trading/vocabulary/errors';
import { createOrderEntry } from '../../../shared/trading/provider/order-entry';
import type { CtpTradingActions } from '../../../shared/trading/provider/trading-actions';
import type { TradingCore } from '../../../shared/trading/provider/trading-core';

/** What only looks, or concerns this window alone. Whatever is not named here is refused. */
const HARMLESS: readonly (keyof CtpTradingActions)[] = [
  'connect',
  'login',
  'refreshAccount',
  'refreshPositions',
  'refreshOrders',
  'refreshExecOrders',
  'refreshTrades',
  'refreshInstruments',
  'refreshConditionalOrders',
  'acquireAccountRefresh',
  'releaseAccountRefresh',
  'syncMarketDataOwner',
  'queryBrokerTradingParams',
  'queryAccountDetail',
  'querySettlementHistory',
  'queryThresholdRules',
  'querySites',
  'probeSites',
];

/** Trading as it is in this window, but nothing leaves it that would place, change or cancel an order. */
export function createWatchOnlyCore(core: TradingCore, onRefused: () => void): TradingCore {
  const refuse = (): Promise<never> => {
    onRefused();
    const refusal = Promise.reject(ctpError('order-rejected', '编辑模板时不能交易，指令没有发出'));
    // Some commands are sent without waiting for an answer.
    refusal.catch(() => {});
    return refusal;
  };
  const orderRuntime = new CtpOrderRuntime({
    placeOrder: refuse,
    placeOrders: refuse,
    queryOrderMarginPreview: (legs) => core.orderRuntime.previewMargin(core.store.getState(), legs),
  });
  const actions = Object.fromEntries(
    Object.entries(core.actions).map(([name, action]) => [
      name,
      HARMLESS.includes(name as keyof CtpTradingActions) ? action : refuse,
    ]),
  ) as unknown as CtpTradingActions;
  return { ...core, actions, orderRuntime, orderEntry: createOrderEntry(core.store, orderRuntime) };
}
