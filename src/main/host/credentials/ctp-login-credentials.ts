import { join } from 'node:path';
import type { RememberedCtpLoginAccount } from '@/bridge';
import { writeMainLog } from '../log/main-log';
import { isRecord, isText, readJsonFile, replaceFile } from '../storage/files';
import { createPasswordCipher } from './password-cipher';

const FORMAT_VERSION = 3;

export interface CtpLoginCredentials {
  readonly userId: string;
  readonly password: string;
  readonly siteId: string;
  /** Whether the market-data front is logged in too. */
  readonly startMd?: boolean;
}

/** The last CTP login that succeeded. Its password never reaches a window. */
export function createCtpCredentialsFile(userDataDir: string) {
  const path = join(userDataDir, 'ctp-login-credentials.json');
  const cipher = createPasswordCipher(join(userDataDir, 'ctp-login-credentials.key'), FORMAT_VERSION);

  function save({ userId, password, siteId, startMd }: CtpLoginCredentials): void {
    const { version, algorithm } = cipher.header;
    replaceFile(
      path,
      JSON.stringify({ version, userId, siteId, startMd, algorithm, ...cipher.encrypt(password) }),
    );
  }

  function readAccount(): RememberedCtpLoginAccount | null {
    const stored = readJsonFile(path);
    if (!isRecord(stored) || !isText(stored.userId) || !isText(stored.siteId)) return null;
    encryptClearPassword(stored);
    return { account: stored.userId, siteId: stored.siteId, ...startMdOf(stored) };
  }

  function read(): CtpLoginCredentials | undefined {
    const stored = readJsonFile(path);
    if (!isRecord(stored) || !isText(stored.userId) || !isText(stored.siteId)) return undefined;
    const password = isText(stored.password) ? stored.password : cipher.decrypt(stored);
    if (!password || !encryptClearPassword(stored)) return undefined;
    return { userId: stored.userId, password, siteId: stored.siteId, ...startMdOf(stored) };
  }

  /** Early versions wrote the password in the clear. False: it could not be encrypted. */
  function encryptClearPassword(stored: Record<string, unknown>): boolean {
    const { userId, siteId, password } = stored;
    if ('version' in stored || !isText(userId) || !isText(siteId) || !isText(password)) return true;
    try {
      save({ userId, siteId, password, ...startMdOf(stored) });
      return true;
    } catch (error) {
      writeMainLog('error', 'Failed to encrypt the stored CTP password', error);
      return false;
    }
  }

  return { read, save, readAccount };
}

const startMdOf = ({ startMd }: Record<string, unknown>) => (typeof startMd === 'boolean' ? { startMd } : {});
