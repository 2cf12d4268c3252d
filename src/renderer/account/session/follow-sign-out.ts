import { authActions, clientAuthSession } from './account-session';
import { AUTH_STORAGE_KEY } from './auth-store';

/** Ends this window's session with the one of the window that signed out; returns the undo. */
export function followSignOut(): () => void {
  const onStorage = (event: StorageEvent) => {
    if (event.key === AUTH_STORAGE_KEY && clientAuthSession.isSuperseded()) authActions.clearAuthSession();
  };
  window.addEventListener('storage', onStorage);
  return () => window.removeEventListener('storage', onStorage);
}
