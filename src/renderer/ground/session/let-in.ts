import { ApiError } from '@/http/client/api-error';
import { SERVICE_STATUS } from '@/http/client/service-contract';
import { getElectronAPI } from '../window/desktop-bridge';
import { useAuthStore } from './auth-store';

/** Both are kept for the session of the page: they outlive a reload, but not the app. */
const LET_IN_KEY = 'quorvane-tarvik-let-in';
const LAST_USER_KEY = 'quorvane-tarvik-last-user';

useAuthStore.subscribe(({ user, loading }) => {
  if (loading) return;
  if (user) {
    globalThis.sessionStorage?.setItem(LET_IN_KEY, '1');
    globalThis.sessionStorage?.setItem(LAST_USER_KEY, String(user.id));
  } else globalThis.sessionStorage?.removeItem(LET_IN_KEY);
});

/** Who is signed in to this window, or was last; undefined when nobody has been since the app was started. */
export const readLastUserId = (): number | undefined =>
  Number(globalThis.sessionStorage?.getItem(LAST_USER_KEY)) || undefined;

/** Since the app was started. A detached window is opened by a user who is in. */
const wasLetIn = (): boolean =>
  Boolean(globalThis.sessionStorage?.getItem(LET_IN_KEY) || getElectronAPI()?.isDetachedWindow());

/**
 * Whoever has been let in is put out by a refusal alone. Any other failure of the service would take his desk away from
 * him, in all windows, while his orders stand.
 */
export const outlivesFailure = (error: unknown): boolean =>
  wasLetIn() && !(error instanceof ApiError && error.status === SERVICE_STATUS.unauthorized);
