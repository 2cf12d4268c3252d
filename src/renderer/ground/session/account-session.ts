import { createLogger } from '@/analytics/client-logger';
import { dropClientTicket } from '@/http/client/client-ticket';
import { getElectronAPI } from '../window/desktop-bridge';
import { createAuthActions } from './auth-actions';
import { authApi } from './auth-api';
import { useAuthStore } from './auth-store';
import { createClientAuthSession } from './client-auth-session';
import { tellEndedSession } from './ended-session';
import { outlivesFailure } from './let-in';
import { isLoginTransitionAuthGuardActive } from './login-transition-flow';
import { announceSessionCleared, announceSessionEnded } from './session-cleared';

const DEVICE_ID_KEY = 'zent_client_id';
const logger = createLogger('auth-session');

export const clientAuthSession = createClientAuthSession({
  getBridge: getElectronAPI,
  storageKey: DEVICE_ID_KEY,
  logStorageError: (action, error) =>
    logger.error('Failed to access auth session storage', { action, error, context: { key: DEVICE_ID_KEY } }),
});

const { setUser, clearUser, setAuthLoading } = useAuthStore.getState();

export const authActions = createAuthActions({
  logoutApi: authApi.logout,
  fetchUser: authApi.userInfo,
  setUser,
  clearUser,
  setAuthLoading,
  readAuthToken: clientAuthSession.readAuthToken,
  clearClientAuthSession() {
    clientAuthSession.clearAuthSession();
    dropClientTicket();
  },
  isAuthGuardActive: isLoginTransitionAuthGuardActive,
  outlivesFailure,
  onClearSession: announceSessionEnded,
  onSignedOut: announceSessionCleared,
  onSessionLost: tellEndedSession,
});
