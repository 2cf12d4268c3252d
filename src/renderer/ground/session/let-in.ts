import { ApiError } from '@/http/client/api-error';
import { SERVICE_STATUS } from '@/http/client/service-contract';
import { useAuthStore } from './auth-store';
import { announceSessionCleared } from './session-cleared';

/** Kept for the session of the page: it outlives a reload, but not the app. */
const LAST_USER_KEY = 'quorvane-tarvik-last-user';

useAuthStore.subscribe(({ user, loading }) => {
  if (!user || loading) return;
  const lastUserId = readLastUserId();
  if (lastUserId !== undefined && lastUserId !== String(user.id)) announceSessionCleared();
  globalThis.sessionStorage?.setItem(LAST_USER_KEY, String(user.id));
});

/**
 * Who is signed in to this window, or was last; undefined when nobody has been since the app was started. Some services
 * have texts for ids, and letters in them.
 */
export const readLastUserId = (): string | undefined =>
  globalThis.sessionStorage?.getItem(LAST_USER_KEY) ?? undefined;

/**
 * Whoever has been let in, be it before the app was started, is put out by a refusal alone. Any other failure of the
 * service would take his desk away from him, in all windows, while his orders stand.
 */
export const outlivesFailure = (error: unknown): boolean =>
  useAuthStore.getState().user !== null &&
  !(error instanceof ApiError && error.status === SERVICE_STATUS.unauthorized);
