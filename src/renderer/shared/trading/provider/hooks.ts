import { useCallback, useSyncExternalStore } from 'react';
import type { SessionHealth, SessionRecords } from '@/ctp-trading/records/session-health';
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

const selectHealth = ({ health }: TradingState) => health;

/**
 * How far the screen can be trusted: whether the gateway answers, quotes flow and records are up to date. Whether an
 * order may take its price from the quotes tells `useCtpTradingState(hasLiveQuotes)`.
 */
export function useSessionHealth(): SessionHealth {
  return useCtpTradingState(selectHealth);
}

/** The broker has not answered for these records: whoever shows them says that they may be old. */
export function useIsOutdated(records: SessionRecords): boolean {
  return useSessionHealth().outdated.includes(records);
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
