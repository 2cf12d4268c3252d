import type { TradingConnectionStatus } from '@/ctp-trading/records/session';
import type { ConnectionCode } from '@/ctp-trading/vocabulary/connection-status';
import { BOOTSTRAP_FAILED } from './login-messages';

export type CtpLoginStage =
  | 'idle'
  /** Until the gateway is connected and its sites are known. */
  | 'connecting'
  /** Until the broker has answered. */
  | 'authenticating'
  /** Account, contracts, positions and orders come in. */
  | 'initializing'
  | 'settlement-finalizing'
  | 'changing-password';

/** What the login's message is about. */
export type LoginCode = ConnectionCode | 'password-change-failed';

export interface CtpLoginStatus {
  readonly stage: CtpLoginStage;
  readonly type: 'connecting' | 'connected' | 'error';
  readonly isLoading: boolean;
  readonly message: string;
  readonly code: LoginCode;
}

export const INITIAL_LOGIN_STATUS: CtpLoginStatus = {
  stage: 'idle',
  type: 'connected',
  isLoading: false,
  message: '',
  code: 'none',
};

export type PendingAction = 'idle' | 'connecting' | 'login' | 'changePassword';

export function derivePendingAction(stage: CtpLoginStage): PendingAction {
  switch (stage) {
    case 'idle':
    case 'connecting':
      return stage;
    case 'changing-password':
      return 'changePassword';
    default:
      return 'login';
  }
}

export function createErrorStatus(message: string, code: LoginCode = 'none'): CtpLoginStatus {
  return { stage: 'idle', type: 'error', isLoading: false, message, code };
}

const LOGIN_CODES: readonly ConnectionCode[] = [
  'logging-in',
  'login-refused',
  'preparing',
  'preparation-failed',
  'logging-out',
];

/** Another status text of the trading state is shown only where it belongs to what is going on. */
export function shouldApplyContextStatusMessage(pendingAction: PendingAction, code: ConnectionCode): boolean {
  switch (pendingAction) {
    case 'login':
      return LOGIN_CODES.includes(code);
    case 'changePassword':
      return code === 'login-refused';
    default:
      return true;
  }
}

export function applyWsStatusSnapshot(
  status: CtpLoginStatus,
  wsStatus: TradingConnectionStatus,
): CtpLoginStatus {
  const pendingAction = derivePendingAction(status.stage);
  switch (wsStatus) {
    case 'connecting':
      // A link that is restored in the background does not take the form away.
      return pendingAction === 'idle'
        ? { ...status, type: 'connected', isLoading: false }
        : { ...status, type: 'connecting', isLoading: true };
    case 'connected':
      return { ...status, type: 'connected', isLoading: pendingAction === 'login' && status.isLoading };
    case 'error':
      return { ...status, type: 'error', isLoading: false };
    default:
      return { ...status, type: 'connected', isLoading: false };
  }
}

export function applySiteListReadySnapshot(status: CtpLoginStatus): CtpLoginStatus {
  if (status.stage !== 'connecting') return status;
  const message = '服务器连接成功，请选择站点并登录';
  return { ...status, stage: 'idle', type: 'connected', message, code: 'link-open' };
}

export interface BootstrapStop {
  readonly isLoggedIn: boolean;
  readonly isInitializing: boolean;
  readonly settlementVisible: boolean;
  /** The user has declined the settlement statement: an end, but no failure. */
  readonly cancelRequested: boolean;
  readonly message: string;
  readonly code: ConnectionCode;
}

/** Ends a login whose preparation has stopped short of trading. */
export function nextLoginStatusOnBootstrapStop(status: CtpLoginStatus, stop: BootstrapStop): CtpLoginStatus {
  const { isLoggedIn, isInitializing, settlementVisible, cancelRequested, message, code } = stop;
  if (isLoggedIn || isInitializing || settlementVisible) return status;
  const hasFailed = code === 'preparation-failed';
  const wasInitializing = status.stage === 'initializing' || status.stage === 'settlement-finalizing';
  if (!wasInitializing && !(status.stage === 'authenticating' && hasFailed)) return status;
  if (cancelRequested) return INITIAL_LOGIN_STATUS;
  return createErrorStatus(message || status.message || BOOTSTRAP_FAILED, 'preparation-failed');
}

/** The user is about to try again with something else. */
export function clearLoginFailureStatus(status: CtpLoginStatus): CtpLoginStatus {
  const isFailure = status.stage === 'idle' && status.type === 'error' && status.code === 'login-refused';
  return isFailure ? { ...status, type: 'connected', message: '', code: 'none' } : status;
}
