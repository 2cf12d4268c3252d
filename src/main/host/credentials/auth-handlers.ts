/*
 * Answers a window's requests about sign-in data by passing them to three stores: the session
 * token, the remembered trading account and the Quorvane credentials. The trading account can be
 * read here but not saved.
 */
import type { BridgeHandlers } from '@/bridge';
import type { ShellWindow } from '@/desktop-shell';
import { isText } from '../storage/files';
import { type AuthSessionStore, isAuthSessionPersistence } from './auth-session-store';
import type { createQuorvaneCredentialsFile } from './quorvane-login-credentials';
import type { createRememberedCtpAccount } from './remembered-ctp-account';

type Handlers = Pick<
  BridgeHandlers<ShellWindow>,
  | 'readAuthToken'
  | 'saveAuthToken'
  | 'clearAuthToken'
  | 'readRememberedCtpLoginAccount'
  | 'readQuorvaneLoginCredentials'
  | 'saveQuorvaneLoginCredentials'
>;

export function createAuthHandlers(
  authSession: AuthSessionStore,
  ctpAccount: ReturnType<typeof createRememberedCtpAccount>,
  quorvaneCredentials: ReturnType<typeof createQuorvaneCredentialsFile>,
): Handlers {
  return {
    readAuthToken: () => authSession.read(),
    // Both arguments are checked at run time, since they come from a window. If one check fails,
    // the answer is false and the store keeps what it had.
    saveAuthToken: (_win, token, persistence) =>
      isText(token) && isAuthSessionPersistence(persistence) && authSession.save(token, persistence),
    clearAuthToken: () => authSession.clear(),
    readRememberedCtpLoginAccount: () => ctpAccount.read(),
    readQuorvaneLoginCredentials: () => quorvaneCredentials.read(),
    saveQuorvaneLoginCredentials: (_win, credentials) => quorvaneCredentials.save(credentials),
  };
}
