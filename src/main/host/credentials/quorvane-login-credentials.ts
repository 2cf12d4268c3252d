import { join } from 'node:path';
import type { QuorvaneLoginCredentials } from '@/bridge';
import { isRecord } from '@/shared-core/records';
import { isText, readJsonFile, replaceFile } from '../storage/files';
import { createPasswordCipher } from './password-cipher';

const FORMAT_VERSION = 1;

/** What the sign-in page asked to remember. */
export function createQuorvaneCredentialsFile(userDataDir: string) {
  const path = join(userDataDir, 'quorvane-login-credentials.json');
  const cipher = createPasswordCipher(join(userDataDir, 'quorvane-login-credentials.key'), FORMAT_VERSION);

  return {
    read(): QuorvaneLoginCredentials | null {
      const stored = readJsonFile(path);
      if (!isRecord(stored) || !isText(stored.phone)) return null;
      const password = cipher.decrypt(stored);
      if (password === undefined) return null;
      return {
        phone: stored.phone,
        password,
        rememberPhone: stored.rememberPhone === true,
        rememberPassword: stored.rememberPassword === true,
      };
    },

    save({ phone, password, rememberPhone, rememberPassword }: QuorvaneLoginCredentials): void {
      replaceFile(
        path,
        JSON.stringify({
          ...cipher.header,
          phone,
          rememberPhone,
          rememberPassword,
          ...cipher.encrypt(password),
        }),
      );
    },
  };
}
