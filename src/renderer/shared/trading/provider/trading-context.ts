import { createContext, useContext } from 'react';
import type { TradingCore } from './trading-core';

export const CtpTradingContext = createContext<TradingCore | null>(null);

export function useTradingCore(hookName: string): TradingCore {
  const core = useContext(CtpTradingContext);
  if (!core) throw new Error(`${hookName} must be used inside CtpTradingProvider`);
  return core;
}
