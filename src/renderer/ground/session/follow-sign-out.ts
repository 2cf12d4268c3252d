import { ApiError } from '@/http/client/api-error';
import { SERVICE_STATUS } from '@/http/client/service-contract';
import { DETACHED_TAB_ID } from '../window/detached-tab';
import { authActions, clientAuthSession } from './account-session';
import { AUTH_STORAGE_KEY } from './auth-store';
import { tellEndedSession } from './ended-session';

/** Ends this window's session with the one of the window that signed out; returns the undo. */
export function followSignOut(): () => void {
  const onStorage = (event: StorageEvent) => {
    if (event.key !== AUTH_STORAGE_KEY || !clientAuthSession.isSuperseded()) return;
    authActions.clearAuthSession();
    // In a detached window nobody signs out by himself: the service has refused it.
    if (DETACHED_TAB_ID === null) {
      tellEndedSession(new ApiError('refused', { status: SERVICE_STATUS.unauthorized }));
    }
  };
  window.addEventListener('storage', onStorage);
  return () => window.removeEventListener('storage', onStorage);
}
