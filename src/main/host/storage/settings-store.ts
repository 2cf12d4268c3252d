import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { writeMainLog } from '../log/main-log';
import { isRecord, isText, readJsonFile, replaceFile, setAsideDamagedFile } from './files';

const FORMAT_VERSION = 1;

export interface WindowSettings {
  readonly bounds: {
    readonly x: number;
    readonly y: number;
    readonly width: number;
    readonly height: number;
  };
  readonly maximized: boolean;
}

type ThresholdConfig = Readonly<Record<string, unknown>>;

/** Each value is checked where it is used: the file may have been written by hand or by another version. */
interface SettingsDocument {
  readonly version: typeof FORMAT_VERSION;
  readonly window?: unknown;
  readonly deviceId?: unknown;
  readonly ctpThresholds?: unknown;
}

export type SettingsKey = Exclude<keyof SettingsDocument, 'version'>;

export type SettingsStore = ReturnType<typeof openSettingsStore>;

/**
 * The file "app-settings.json". Every write reaches the disk at once. A file that cannot be used is put aside,
 * not overwritten, and the app goes on with the defaults.
 */
export function openSettingsStore(userDataDir: string) {
  const path = join(userDataDir, 'app-settings.json');
  let settings = load();

  function load(): SettingsDocument {
    const stored = readJsonFile(path);
    if (isRecord(stored) && stored.version === FORMAT_VERSION) return stored as unknown as SettingsDocument;
    if (existsSync(path)) {
      writeMainLog('error', 'The settings file cannot be used; starting with the defaults');
      setAsideDamagedFile(path);
    }
    return { version: FORMAT_VERSION };
  }

  function get(key: SettingsKey): unknown {
    return settings[key];
  }

  /** A value of undefined removes the key. When the write fails the value still holds for this run. */
  function set(key: SettingsKey, value: unknown): void {
    settings = { ...settings, [key]: value };
    replaceFile(path, `${JSON.stringify(settings, null, 2)}\n`);
  }

  function thresholdsByAccount(): Record<string, unknown> {
    return isRecord(settings.ctpThresholds) ? settings.ctpThresholds : {};
  }

  return {
    get,
    set,

    readWindowSettings: (): unknown => settings.window,
    writeWindowSettings: (window: WindowSettings): void => set('window', window),

    readDeviceId: (): string | undefined => (isText(settings.deviceId) ? settings.deviceId : undefined),
    writeDeviceId: (id: string): void => set('deviceId', id),

    readCtpThresholdConfig(accountId: string): ThresholdConfig {
      const accounts = thresholdsByAccount();
      const config = Object.hasOwn(accounts, accountId) ? accounts[accountId] : undefined;
      return isRecord(config) ? config : {};
    },
    writeCtpThresholdConfig(accountId: string, config: ThresholdConfig): void {
      set('ctpThresholds', { ...thresholdsByAccount(), [accountId]: config });
    },
  };
}
