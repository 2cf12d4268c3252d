import { useCallback, useSyncExternalStore } from 'react';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { MarketDataBus } from '../quotes/market-data-bus';
import type { CtpSessionState } from '../state/session-state';
import type { CtpOrderEntry } from './order-entry';
import { selectTradingSessionViewStateFromSession, type TradingSessionView } from './session-view';
import { type TradeOrderPriceIndex, tradeOrderPriceSelector } from './trade-order-price-index';
import type { CtpTradingActions } from './trading-actions';
import { useTradingCore } from './trading-context';
import { useSelectedValue } from './use-selected-value';

/**
 * A part of the trading state. The component draws anew when the value is another one: selectors give fields as
 * they are, or derive with a memory.
 */
export function useCtpTradingState<Value>(selector: (state: TradingState) => Value): Value {
  const { store } = useTradingCore('useCtpTradingState');
  const subscribe = useCallback((listener: () => void) => store.subscribe(listener), [store]);
  const read = useCallback(() => store.getState(), [store]);
  return useSelectedValue(subscribe, read, selector);
}

/** Reads the state at the moment of a click, without drawing anew when it changes. */
export function useCtpTradingSnapshot(): () => TradingState {
  const { store } = useTradingCore('useCtpTradingSnapshot');
  return useCallback(() => store.getState(), [store]);
}

export function useCtpTradeOrderPriceIndex(): TradeOrderPriceIndex {
  const { store } = useTradingCore('useCtpTradeOrderPriceIndex');
  return useCtpTradingState(tradeOrderPriceSelector(store));
}

export function useCtpSession(): CtpSessionState {
  const { sessionRuntime } = useTradingCore('useCtpSession');
  return useSyncExternalStore(sessionRuntime.subscribe, sessionRuntime.getState);
}

export function useCtpTradingSessionView(): TradingSessionView {
  return selectTradingSessionViewStateFromSession(useCtpSession());
}

export function useCtpOrderRuntime(): CtpOrderEntry {
  return useTradingCore('useCtpOrderRuntime').orderEntry;
}

export function useCtpTradingActions(): CtpTradingActions {
  return useTradingCore('useCtpTradingActions').actions;
}

export function useCtpMarketDataBus(): MarketDataBus {
  return useTradingCore('useCtpMarketDataBus').marketDataBus;
}

const selectAccountName = ({ account }: TradingState) =>
  [account.investorName, account.accountId].find((name) => name !== '' && name !== '-') ?? '';

/** Who trades: the investor's name, or the account where there is none. */
export function useCtpAccountName(): string {
  return useCtpTradingState(selectAccountName);
}
