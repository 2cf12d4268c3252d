import { ApiError } from '@/http/client/api-error';
import { SERVICE_STATUS } from '@/http/client/service-contract';
import { getElectronAPI } from '../../desktop-bridge';
import { useAuthStore } from './auth-store';

/** Kept for the session of the page: it outlives a reload, but not the app. */
const LET_IN_KEY = 'quorvane-tarvik-let-in';

useAuthStore.subscribe(({ user, loading }) => {
  if (loading) return;
  if (user) globalThis.sessionStorage?.setItem(LET_IN_KEY, '1');
  else globalThis.sessionStorage?.removeItem(LET_IN_KEY);
});

/** Since the app was started. A detached window is opened by a user who is in. */
const wasLetIn = (): boolean =>
  Boolean(globalThis.sessionStorage?.getItem(LET_IN_KEY) || getElectronAPI()?.isDetachedWindow());

/**
 * Whoever has been let in is put out by a refusal alone. Any other failure of the service would take his desk away from
 * him, in all windows, while his orders stand.
 */
export const outlivesFailure = (error: unknown): boolean =>
  wasLetIn() && !(error instanceof ApiError && error.status === SERVICE_STATUS.unauthorized);
