import { useEffect } from 'react';
import type { Trade } from '@/ctp-trading/records/trade';
import { useCtpTradingActions } from '../../../shared/trading/provider/hooks';

const FIRST_PAUSE_MS = 5_000;
const LONGEST_PAUSE_MS = 80_000;

/** Only closing makes or loses money. */
const isIncompleteTrade = (trade: Trade): boolean =>
  !trade.commissionAvailable ||
  (trade.offset !== 'OPEN' && !(trade.closeProfitAvailable && trade.closeProfitByTradeAvailable));

/** Live fills come without their commission and profit: asks for them until they are there, less and less often. */
export function useCompleteTrades(trades: readonly Trade[]): void {
  const { refreshTrades } = useCtpTradingActions();
  const isIncomplete = trades.some(isIncompleteTrade);
  useEffect(() => {
    if (!isIncomplete) return;
    let pause = FIRST_PAUSE_MS;
    let timer: ReturnType<typeof setTimeout>;
    const ask = () => {
      refreshTrades();
      timer = setTimeout(ask, pause);
      pause = Math.min(2 * pause, LONGEST_PAUSE_MS);
    };
    ask();
    return () => clearTimeout(timer);
  }, [isIncomplete, refreshTrades]);
}
