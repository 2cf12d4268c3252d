import type { AuthTokenPersistence, ElectronApi } from '@/bridge';
import { createRandomId } from './random-id';

type TokenBridge = Pick<ElectronApi, 'getDeviceId' | 'readAuthToken' | 'saveAuthToken' | 'clearAuthToken'>;

export interface ClientAuthSessionDeps {
  getBridge: () => TokenBridge | null;
  /** Where the device id is stored outside the desktop shell. */
  storageKey: string;
  logStorageError: (action: 'localStorage.getItem' | 'localStorage.setItem', error: unknown) => void;
}

/**
 * The account's token and this installation's id. Both are asked for by every request, so each is read over
 * the bridge once and then kept.
 */
export function createClientAuthSession({ getBridge, storageKey, logStorageError }: ClientAuthSessionDeps) {
  let token: string | null | undefined;
  let deviceId: string | null | undefined;

  function readStoredDeviceId(): string | null {
    try {
      return localStorage.getItem(storageKey);
    } catch (error) {
      logStorageError('localStorage.getItem', error);
      return null;
    }
  }

  function createDeviceId(): string {
    const id = createRandomId('client');
    try {
      localStorage.setItem(storageKey, id);
    } catch (error) {
      logStorageError('localStorage.setItem', error);
    }
    return id;
  }

  function readAuthToken(): string | null {
    if (token === undefined) token = getBridge()?.readAuthToken() || null;
    return token;
  }

  return {
    readDeviceId(): string | null {
      if (deviceId === undefined) {
        const bridge = getBridge();
        deviceId = bridge ? bridge.getDeviceId() || null : readStoredDeviceId() || createDeviceId();
      }
      return deviceId;
    },

    persistAuthToken(next: string | null | undefined, persistence: AuthTokenPersistence): void {
      if (!next) return;
      token = next;
      getBridge()?.saveAuthToken(next, persistence);
    },

    readAuthToken,

    /** Another window has signed out, or signed in anew. */
    isSuperseded(): boolean {
      const own = readAuthToken();
      return own !== null && getBridge()?.readAuthToken() !== own;
    },

    /** The shared token may by now be that of a newer sign-in in another window: only our own is forgotten. */
    clearAuthSession(): void {
      const own = readAuthToken();
      token = null;
      const bridge = getBridge();
      if (own && bridge?.readAuthToken() === own) bridge.clearAuthToken();
    },
  };
}
