import { useEffect, useEffectEvent, useRef } from 'react';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { useSessionEnd } from '../../../shared/order-tickets/ticket/use-session-end';
import { useCtpSession, useCtpTradingState } from '../../../shared/trading/provider/hooks';

const selectSiteId = ({ currentSiteId }: TradingState) => currentSiteId;
const selectDay = ({ tradingDay }: TradingState) => tradingDay;

/**
 * Ends what was picked for one account and trading day when another has come. A broken link alone ends nothing: the
 * same account comes back.
 */
export function useOrderEnd(onEnd: () => void): void {
  useSessionEnd(onEnd);
  const session = useCtpSession();
  const siteId = useCtpTradingState(selectSiteId);
  const day = useCtpTradingState(selectDay);
  // The account's record comes a moment after the login.
  const accountId = session.status === 'ready' && session.accountId !== '-' ? session.accountId : '';
  const known = useRef({ accountId: '', siteId: '', day: '' });
  const end = useEffectEvent(onEnd);
  useEffect(() => {
    if (accountId === '') return;
    const last = known.current;
    const differs = (before: string, now: string) => before !== '' && now !== '' && before !== now;
    if (differs(last.accountId, accountId) || differs(last.siteId, siteId) || differs(last.day, day)) end();
    known.current = { accountId, siteId: siteId || last.siteId, day: day || last.day };
  }, [accountId, siteId, day]);
}
