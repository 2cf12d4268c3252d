import { useAuthStore } from '../../../ground/session/auth-store';
import { onAuthSessionCleared } from '../../../ground/session/session-cleared';

/** The key that was last used to try an endpoint. It lasts as long as its user's session in this window. */
const STORAGE_KEY = 'quorvane.public-api.try-it.token';

/** Stands before the key: a window that was loaded anew since its user left may still hold his. */
const ownerMark = () => `${useAuthStore.getState().user?.id ?? ''}:`;

export function readRememberedKey(): string {
  const stored = sessionStorage.getItem(STORAGE_KEY) ?? '';
  return stored.startsWith(ownerMark()) ? stored.slice(ownerMark().length) : '';
}

export function rememberKey(key: string): void {
  if (key) sessionStorage.setItem(STORAGE_KEY, ownerMark() + key);
  else forgetRememberedKey();
}

export const forgetRememberedKey = (): void => sessionStorage.removeItem(STORAGE_KEY);

onAuthSessionCleared(forgetRememberedKey);
