import type { TradingConnectionStatus } from '@/ctp-trading/records/session';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { type CtpError, ctpError } from '@/ctp-trading/vocabulary/errors';

/** What a window makes of the trading state: whether it may trade, and if not, why. */
export type CtpSessionState =
  | { readonly status: 'idle' }
  | { readonly status: 'ready'; readonly connection: TradingConnectionStatus; readonly accountId: string }
  | { readonly status: 'connecting'; readonly connection: TradingConnectionStatus }
  | {
      readonly status: 'logged-out' | 'logging-in' | 'recovering';
      readonly connection: TradingConnectionStatus;
      readonly message?: string;
    }
  | {
      readonly status: 'failed';
      readonly connection: TradingConnectionStatus;
      readonly message: string;
      readonly error: CtpError;
    };

type SessionFields = Pick<
  TradingState,
  'wsStatus' | 'statusMessage' | 'connectionOverlay' | 'isInitializing' | 'isLoggedIn' | 'account'
>;

export const TRANSPORT_FAILED = '交易服务连接失败';

/** What blocks the windows counts before a login under way, and that before a login that stands. */
export function selectCtpSessionState(state: SessionFields): CtpSessionState {
  const { wsStatus: connection, statusMessage } = state;
  if (state.connectionOverlay) return { status: 'recovering', connection, message: statusMessage };
  if (state.isInitializing) return { status: 'logging-in', connection, message: statusMessage };
  if (state.isLoggedIn && connection === 'connected') {
    return { status: 'ready', connection, accountId: state.account.accountId };
  }
  if (connection === 'connecting') return { status: 'connecting', connection };
  if (connection === 'error') {
    const message = statusMessage || TRANSPORT_FAILED;
    return {
      status: 'failed',
      connection,
      message,
      error: ctpError('transport-error', message, { retryable: true }),
    };
  }
  return { status: 'logged-out', connection, message: statusMessage };
}

interface SessionSummary {
  readonly status: CtpSessionState['status'];
  readonly connection?: TradingConnectionStatus;
  readonly message?: string;
  readonly accountId?: string;
  readonly error?: CtpError;
}

export function sessionStatesEqual(left: SessionSummary, right: SessionSummary): boolean {
  return (
    left.status === right.status &&
    left.connection === right.connection &&
    left.message === right.message &&
    left.accountId === right.accountId &&
    left.error?.code === right.error?.code
  );
}
