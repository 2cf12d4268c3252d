/*
 * Keeps a sign-in token in memory and, when asked, encrypted in a file. The first read loads the
 * file and later reads answer from memory; a save fills memory before it tries the disk, so the
 * token works for this run even if storing fails. A file that cannot be used is removed and counts
 * as signed out. File errors are logged rather than thrown.
 */
import { readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import type { AuthTokenPersistence } from '@/bridge';
import type { SecureStorage } from '@/desktop-shell';
import { isRecord } from '@/shared-core/records';
import { writeMainLog } from '../log/main-log';
import { isMissingFile, isText, replaceFile } from '../storage/files';

const FORMAT = { version: 1, algorithm: 'safe-storage' } as const;

export function isAuthSessionPersistence(value: unknown): value is AuthTokenPersistence {
  return value === 'persistent' || value === 'process';
}

export type AuthSessionStore = ReturnType<typeof createAuthSessionStore>;

/**
 * The token of the signed-in Quorvane account: on disk under the user's keychain, or in memory for this run
 * when it is not to be remembered or the keychain is out of reach.
 */
export function createAuthSessionStore(userDataDir: string, secureStorage: SecureStorage) {
  const path = join(userDataDir, 'auth-session.json');
  let token: string | null = null;
  let persistence: AuthTokenPersistence | null = null;

  function removeFile(): void {
    try {
      rmSync(path, { force: true });
    } catch (error) {
      writeMainLog('error', 'Failed to remove auth session file', error);
    }
  }

  function readFile(): string | null {
    try {
      return readFileSync(path, 'utf8');
    } catch (error) {
      // A missing file is the normal signed-out state and is not logged.
      if (!isMissingFile(error)) {
        writeMainLog('error', 'Failed to read auth session file', error);
        removeFile();
      }
      return null;
    }
  }

  function read(): string | null {
    if (token !== null) return token;
    const raw = readFile();
    if (raw === null) return null;
    // Comes before decryption, and the file goes too: the user has to sign in again even if the
    // keychain returns later.
    if (!secureStorage.isAvailable()) {
      writeMainLog('warn', 'Auth session encryption is unavailable');
      removeFile();
      return null;
    }
    token = deserializeAuthSession(raw, (encrypted) => secureStorage.decrypt(encrypted));
    persistence = token === null ? null : 'persistent';
    if (token === null) {
      writeMainLog('warn', 'Removed invalid auth session file');
      removeFile();
    }
    return token;
  }

  /** False: the token could not be stored as asked and lives in memory only. */
  function save(newToken: string, wanted: AuthTokenPersistence): boolean {
    token = newToken;
    persistence = wanted;
    if (wanted === 'process') {
      // Otherwise a token remembered earlier would come back at the next start.
      removeFile();
      return true;
    }
    try {
      if (!secureStorage.isAvailable()) throw new Error('The secure-storage encryption is unavailable');
      const encryptedToken = Buffer.from(secureStorage.encrypt(newToken)).toString('base64');
      replaceFile(path, JSON.stringify({ ...FORMAT, encryptedToken }));
      return true;
    } catch (error) {
      // The new token stays in memory, and the file goes so that an older token does not return in
      // its place.
      persistence = 'process';
      removeFile();
      writeMainLog('error', 'Failed to persist auth session securely', error);
      return false;
    }
  }

  return {
    read,
    save,
    clear(): void {
      token = null;
      persistence = null;
      removeFile();
    },
    getPersistence(): AuthTokenPersistence | null {
      // Loads the file first; before any read or save, persistence is still null.
      read();
      return persistence;
    },
  };
}

function deserializeAuthSession(raw: string, decrypt: (encrypted: Uint8Array) => string): string | null {
  try {
    const session: unknown = JSON.parse(raw);
    if (!isRecord(session) || session.version !== FORMAT.version || session.algorithm !== FORMAT.algorithm) {
      return null;
    }
    const { encryptedToken } = session;
    if (!isText(encryptedToken)) return null;
    const encrypted = Buffer.from(encryptedToken, 'base64');
    // Decoding skips characters that are not Base64 and does without padding, so encoding again
    // reveals damage: 'YWI' decodes to 'ab', which encodes to 'YWI=' and is refused.
    if (encrypted.toString('base64') !== encryptedToken) return null;
    // An empty token counts as none.
    return decrypt(encrypted) || null;
  } catch {
    return null;
  }
}
