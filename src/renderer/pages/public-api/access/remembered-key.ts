import { onAuthSessionCleared } from '../../../ground/session/session-cleared';

/** The key that was last used to try an endpoint. It lasts as long as its user's session in this window. */
const STORAGE_KEY = 'quorvane.public-api.try-it.token';

export const readRememberedKey = (): string => sessionStorage.getItem(STORAGE_KEY) ?? '';

export function rememberKey(key: string): void {
  if (key) sessionStorage.setItem(STORAGE_KEY, key);
  else forgetRememberedKey();
}

export const forgetRememberedKey = (): void => sessionStorage.removeItem(STORAGE_KEY);

onAuthSessionCleared(forgetRememberedKey);
