import { rmSync } from 'node:fs';
import { join } from 'node:path';
import type { RememberedCtpLoginAccount } from '@/bridge';
import type { LoginInput } from '@/ctp-trading/requests/session';
import { isRecord } from '@/shared-core/records';
import { writeMainLog } from '../log/main-log';
import { isText, readJsonFile, replaceFile } from '../storage/files';

const FORMAT_VERSION = 4;

const fileIn = (folder: string) => join(folder, 'ctp-login-credentials.json');

/** Who logged in to trading last, and where. The password is in no file. */
export function createRememberedCtpAccount(userDataDir: string) {
  const path = fileIn(userDataDir);
  return {
    read(): RememberedCtpLoginAccount | null {
      const stored = readJsonFile(path);
      if (!isRecord(stored) || !isText(stored.userId) || !isText(stored.siteId)) return null;
      const { userId, siteId, startMd } = stored;
      return { account: userId, siteId, ...(typeof startMd === 'boolean' && { startMd }) };
    },

    /** Never stops a login: not to be remembered costs some typing. */
    save({ userId, siteId, startMd }: Omit<LoginInput, 'password'>): void {
      try {
        replaceFile(path, JSON.stringify({ version: FORMAT_VERSION, userId, siteId, startMd }));
      } catch (error) {
        writeMainLog('warn', 'The trading account could not be remembered', error);
      }
    },
  };
}

/** Earlier versions wrote the password after every login, with its key beside it or in the clear. */
export function deleteStoredCtpPassword(folder: string): void {
  const path = fileIn(folder);
  try {
    rmSync(join(folder, 'ctp-login-credentials.key'), { force: true });
    const stored = readJsonFile(path);
    if (!isRecord(stored) || !('password' in stored || 'encryptedPassword' in stored)) return;
    const { userId, siteId, startMd } = stored;
    try {
      replaceFile(path, JSON.stringify({ version: FORMAT_VERSION, userId, siteId, startMd }));
    } catch {
      // Better no account remembered than a password kept: a full disk can still delete.
      rmSync(path);
    }
  } catch (error) {
    writeMainLog('error', 'A stored trading password could not be deleted', error);
  }
}
