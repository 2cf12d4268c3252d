import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import type { SecureStorage } from '../types';
import type { SecretStore } from './secret-store';

const ALGORITHM = 'aes-256-gcm';
const KEY_BYTES = 32;
const NONCE_BYTES = 12;
const TAG_BYTES = 16;

export interface KeptSecureStorage extends SecureStorage {
  /** Gets the key from the system, or makes one at the first run. Without a keychain, storage is unavailable. */
  open(): Promise<void>;
}

/** Nonce, tag and ciphertext in one piece, under a key that never leaves the keychain and this process. */
export function createSecureStorage(
  store: SecretStore,
  onUnavailable: (reason: string) => void,
): KeptSecureStorage {
  let key: Buffer | null = null;

  function usableKey(): Buffer {
    if (!key) throw new Error('The secure storage is not available');
    return key;
  }

  return {
    async open() {
      try {
        const stored = await store.read();
        const found = Buffer.from(stored ?? '', 'base64');
        if (found.length === KEY_BYTES) {
          key = found;
          return;
        }
        const made = randomBytes(KEY_BYTES);
        await store.write(made.toString('base64'));
        key = made;
      } catch (error) {
        onUnavailable(error instanceof Error ? error.message : String(error));
      }
    },
    isAvailable: () => key !== null,
    encrypt(secret) {
      const nonce = randomBytes(NONCE_BYTES);
      const cipher = createCipheriv(ALGORITHM, usableKey(), nonce);
      const text = Buffer.concat([cipher.update(secret, 'utf8'), cipher.final()]);
      return Buffer.concat([nonce, cipher.getAuthTag(), text]);
    },
    decrypt(encrypted) {
      const bytes = Buffer.from(encrypted);
      const nonce = bytes.subarray(0, NONCE_BYTES);
      const decipher = createDecipheriv(ALGORITHM, usableKey(), nonce, { authTagLength: TAG_BYTES });
      decipher.setAuthTag(bytes.subarray(NONCE_BYTES, NONCE_BYTES + TAG_BYTES));
      const text = decipher.update(bytes.subarray(NONCE_BYTES + TAG_BYTES));
      return Buffer.concat([text, decipher.final()]).toString('utf8');
    },
  };
}
