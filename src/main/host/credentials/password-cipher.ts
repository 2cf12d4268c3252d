import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { isText, replaceFile } from '../storage/files';

const ALGORITHM = 'aes-256-gcm';
const KEY_LENGTH = 32;
const NONCE_LENGTH = 12;

export interface EncryptedPassword {
  readonly iv: string;
  readonly authTag: string;
  readonly encryptedPassword: string;
}

/** Encrypts the password of one credentials file with a random key that lies in a file of its own. */
export function createPasswordCipher(keyPath: string, version: number) {
  function readKey(): Buffer | undefined {
    try {
      const key = Buffer.from(readFileSync(keyPath, 'utf8'), 'base64');
      return key.length === KEY_LENGTH ? key : undefined;
    } catch {
      return undefined;
    }
  }

  /** What was encrypted under a lost key cannot be read again. */
  function createKey(): Buffer {
    const key = randomBytes(KEY_LENGTH);
    replaceFile(keyPath, key.toString('base64'));
    return key;
  }

  return {
    encrypt(password: string): EncryptedPassword {
      const iv = randomBytes(NONCE_LENGTH);
      const cipher = createCipheriv(ALGORITHM, readKey() ?? createKey(), iv);
      const encrypted = Buffer.concat([cipher.update(password, 'utf8'), cipher.final()]);
      return {
        iv: iv.toString('base64'),
        authTag: cipher.getAuthTag().toString('base64'),
        encryptedPassword: encrypted.toString('base64'),
      };
    },

    /** The password; undefined for a foreign, damaged or undecryptable record. */
    decrypt(record: Record<string, unknown>): string | undefined {
      const { iv, authTag, encryptedPassword } = record;
      const key = readKey();
      if (record.version !== version || record.algorithm !== ALGORITHM || !key) return undefined;
      if (!isText(iv) || !isText(authTag) || typeof encryptedPassword !== 'string') return undefined;
      try {
        const decipher = createDecipheriv(ALGORITHM, key, Buffer.from(iv, 'base64'), { authTagLength: 16 });
        decipher.setAuthTag(Buffer.from(authTag, 'base64'));
        const decrypted = [decipher.update(Buffer.from(encryptedPassword, 'base64')), decipher.final()];
        return Buffer.concat(decrypted).toString('utf8');
      } catch {
        return undefined;
      }
    },

    /** The fields that every credentials file begins with. */
    header: { version, algorithm: ALGORITHM },
  };
}
