import { useAuthStore } from '../../../ground/session/auth-store';
import { onAuthSessionEnded } from '../../../ground/session/session-cleared';

const currentUser = () => useAuthStore.getState().user?.id;

/**
 * The key that was last used to try an endpoint, and whose it is. It stays in this window's memory: the browser
 * writes what a page stores to the disk, where anybody could read it.
 */
let remembered: { readonly key: string; readonly userId: ReturnType<typeof currentUser> } | undefined;

export const readRememberedKey = (): string =>
  remembered?.userId === currentUser() ? (remembered?.key ?? '') : '';

export function rememberKey(key: string): void {
  remembered = { key, userId: currentUser() };
}

export function forgetRememberedKey(): void {
  remembered = undefined;
}

onAuthSessionEnded(forgetRememberedKey);
