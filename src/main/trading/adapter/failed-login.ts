import type { AdapterContext } from './adapter-context';

/** No login is under way any more, and nobody should be told that one is. */
export function endFailedLogin({ store, login }: AdapterContext): void {
  login.isInitializing = false;
  login.isManualLoginInFlight = false;
  store.updateLoginStatus(false, false);
  // An automatic login had promised that the session would come back.
  if (store.getState().connectionOverlay === 'recovering') store.updateConnectionOverlay('ctp');
}
