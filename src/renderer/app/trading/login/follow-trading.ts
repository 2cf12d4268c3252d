import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { ConnectionCode } from '@/ctp-trading/vocabulary/connection-status';
import { CTP_CONNECTION_ERROR, PASSWORD_CHANGE_FAILED } from './login-messages';
import {
  applyWsStatusSnapshot,
  type CtpLoginStatus,
  createErrorStatus,
  derivePendingAction,
  INITIAL_LOGIN_STATUS,
  nextLoginStatusOnBootstrapStop,
  shouldApplyContextStatusMessage,
} from './login-status';

/** What of the trading state tells how a login goes. */
export type LoginProgress = Pick<
  TradingState,
  | 'wsStatus'
  | 'statusMessage'
  | 'statusCode'
  | 'isLoggedIn'
  | 'isInitializing'
  | 'initializationQuery'
  | 'settlement'
>;

export interface LoginAttempt {
  /** The login, or the change of the password, has been sent; what is read now is its outcome. */
  readonly isSent: boolean;
  readonly settlementCancelled: boolean;
}

const FINALIZING_INIT_QUERIES: readonly string[] = [
  'settlement.query_confirm',
  'settlement.query_info',
  'settlement.awaiting_user',
];

/** The login's next status after the trading state has changed. */
export function followTrading(
  status: CtpLoginStatus,
  previous: LoginProgress,
  current: LoginProgress,
  attempt: LoginAttempt,
): CtpLoginStatus {
  const { wsStatus, statusMessage, statusCode, isLoggedIn, isInitializing, settlement } = current;
  let next = status;
  if (wsStatus !== previous.wsStatus) next = applyWsStatusSnapshot(next, wsStatus);
  if (
    statusMessage !== previous.statusMessage &&
    shouldApplyContextStatusMessage(derivePendingAction(next.stage), statusCode)
  ) {
    next = { ...next, message: statusMessage, code: statusCode };
  }
  next = joinRunningLogin(next, current);
  next = endAttempt(next, current, attempt.isSent);
  return nextLoginStatusOnBootstrapStop(next, {
    isLoggedIn,
    isInitializing,
    settlementVisible: settlement.visible,
    cancelRequested: attempt.settlementCancelled,
    message: statusMessage,
    code: statusCode,
  });
}

/** Whoever began it, another window included: there is one login, and it is shown where a login is. */
function joinRunningLogin(status: CtpLoginStatus, trading: LoginProgress): CtpLoginStatus {
  const { isInitializing, initializationQuery, wsStatus, statusMessage } = trading;
  if (!isInitializing || wsStatus !== 'connected' || status.stage === 'changing-password') return status;
  const stage = FINALIZING_INIT_QUERIES.includes(initializationQuery)
    ? 'settlement-finalizing'
    : 'initializing';
  const isJoining = derivePendingAction(status.stage) !== 'login';
  const message = isJoining ? statusMessage : status.message;
  return { ...status, stage, type: 'connecting', isLoading: true, message };
}

/**
 * The outcome is read from the state as it is, not from its change: a second refusal in the same words may come so
 * quickly that the state has not changed at all in between.
 */
function endAttempt(status: CtpLoginStatus, trading: LoginProgress, isSent: boolean): CtpLoginStatus {
  const { wsStatus, statusMessage, statusCode, isLoggedIn, isInitializing } = trading;
  const pendingAction = derivePendingAction(status.stage);
  if (pendingAction !== 'login' && pendingAction !== 'changePassword') return status;
  const awaitsAnswer = status.stage === 'authenticating' || status.stage === 'changing-password';
  if (awaitsAnswer && !isSent) return status;

  const isLogin = pendingAction === 'login';
  const asFailure = (text: string, code: ConnectionCode) =>
    isLogin
      ? createErrorStatus(text, code)
      : createErrorStatus(`${PASSWORD_CHANGE_FAILED}: ${text}`, 'password-change-failed');
  if (wsStatus === 'error' || statusCode === 'link-lost' || statusCode === 'gateway-ended') {
    return asFailure(CTP_CONNECTION_ERROR, 'link-lost');
  }
  if (isInitializing || wsStatus === 'connecting') return status;
  if (isLoggedIn) return isLogin ? INITIAL_LOGIN_STATUS : status;
  return statusCode === 'login-refused' ? asFailure(statusMessage, statusCode) : status;
}
