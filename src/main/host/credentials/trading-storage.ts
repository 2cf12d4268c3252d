import { existsSync } from 'node:fs';
import { join } from 'node:path';
import type { ProductThresholdConfig } from '@/ctp-trading/records/info-rate';
import type { ReversePositionTask } from '@/ctp-trading/records/reverse-position-task';
import { writeMainLog } from '../log/main-log';
import { readJsonFile, replaceFile, setAsideDamagedFile } from '../storage/files';
import type { SettingsStore } from '../storage/settings-store';
import type { CtpLoginCredentials } from './ctp-login-credentials';

/** What the trading runtime keeps from run to run. */
export interface CtpMainStorage {
  saveCredentials(credentials: CtpLoginCredentials): void;
  readThresholdConfig(accountId: string): ProductThresholdConfig;
  saveThresholdConfig(accountId: string, config: ProductThresholdConfig): void;
  readReversePositionTasks(): ReversePositionTask[];
  /** Fails when the journal could not be written; it then holds what it held before. */
  saveReversePositionTasks(tasks: readonly ReversePositionTask[]): void;
}

export function createCtpMainStorage(
  userDataDir: string,
  settings: SettingsStore,
  saveCredentials: (credentials: CtpLoginCredentials) => void,
): CtpMainStorage {
  const journal = join(userDataDir, 'ctp-reverse-position-tasks.json');
  return {
    saveCredentials,
    readThresholdConfig: (accountId) => settings.readCtpThresholdConfig(accountId) as ProductThresholdConfig,
    saveThresholdConfig: settings.writeCtpThresholdConfig,
    readReversePositionTasks() {
      const tasks = readJsonFile(journal);
      if (Array.isArray(tasks)) return tasks as ReversePositionTask[];
      if (existsSync(journal)) {
        writeMainLog('error', 'The reverse-position journal cannot be used; starting a new one');
        setAsideDamagedFile(journal);
      }
      return [];
    },
    saveReversePositionTasks: (tasks) => replaceFile(journal, JSON.stringify(tasks)),
  };
}
