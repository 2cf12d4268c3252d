import { useEffect, useRef } from 'react';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { useAuthStore } from '../ground/session/auth-store';
import { readLastUserId } from '../ground/session/let-in';
import { useCtpTradingActions, useCtpTradingState } from '../shared/trading/provider/hooks';
import { clearRuntimeLogs } from '../shared/trading/state/runtime-log';
import { dismissTradingNotices } from './trading/feedback/shown-notices';

/** Whose session it is cannot be told any more. */
const NOBODY = '';

/** One that is being restored counts: it comes back with the login of before. So does one that the broker is asked for. */
const selectIsTrading = ({ isLoggedIn, isInitializing, connectionOverlay, statusCode }: TradingState) =>
  isLoggedIn || isInitializing || connectionOverlay !== null || statusCode === 'logging-in';

/**
 * Ends a trading session when another account signs in. It outlives a sign-out that the user did not ask for: he comes
 * back to his orders, and the broker's stop orders are watched meanwhile.
 */
export function TradingSessionOwner() {
  const userId = useAuthStore(({ user }) => (user ? String(user.id) : undefined));
  const isTrading = useCtpTradingState(selectIsTrading);
  const { logout } = useCtpTradingActions();
  const owner = useRef<string>(undefined);
  const lastUserId = useRef(readLastUserId());
  useEffect(() => {
    if (userId === undefined) return;
    if (userId !== lastUserId.current) {
      // It names accounts, orders and fills.
      clearRuntimeLogs();
      dismissTradingNotices();
    }
    lastUserId.current = userId;
  }, [userId]);
  useEffect(() => {
    if (!isTrading) {
      owner.current = undefined;
      return;
    }
    owner.current ??= userId ?? readLastUserId() ?? NOBODY;
    // The main process ends the session in any case.
    if (userId !== undefined && userId !== owner.current) void logout().catch(() => {});
  }, [userId, isTrading, logout]);
  return null;
}
