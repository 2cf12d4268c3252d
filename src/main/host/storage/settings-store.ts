import { existsSync } from 'node:fs';
import { join } from 'node:path';
import type { ProductThresholdConfig } from '@/ctp-trading/records/info-rate';
import { isRecord } from '@/shared-core/records';
import { isText, readJsonFile, replaceFile } from './files';
import type { ReportLoss } from './loss-report';
import { isProductThresholdConfig } from './stored-records';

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

/** Each value is checked where it is used: the file may have been written by hand or by another version. */
interface SettingsDocument {
  readonly version: typeof FORMAT_VERSION;
  readonly window?: unknown;
  readonly deviceId?: unknown;
  readonly ctpThresholds?: unknown;
}

const toText = (settings: SettingsDocument) => `${JSON.stringify(settings, null, 2)}\n`;

export type SettingsKey = Exclude<keyof SettingsDocument, 'version'>;

export type SettingsStore = ReturnType<typeof openSettingsStore>;

/**
 * The file "app-settings.json". Every write reaches the disk at once. A file that cannot be used is put aside,
 * not overwritten, and the app goes on with the defaults.
 */
export function openSettingsStore(userDataDir: string, reportLoss: ReportLoss) {
  const path = join(userDataDir, 'app-settings.json');
  let settings = load();

  function load(): SettingsDocument {
    const stored = readJsonFile(path);
    if (isRecord(stored) && stored.version === FORMAT_VERSION) {
      return dropDamagedThresholds(stored as unknown as SettingsDocument);
    }
    if (existsSync(path)) {
      reportLoss(path, '本机设置已损坏并恢复默认，请重新设置各交易账户的委托次数阈值。');
    }
    return { version: FORMAT_VERSION };
  }

  /** Without its thresholds an account trades unwarned. */
  function dropDamagedThresholds(stored: SettingsDocument): SettingsDocument {
    const { ctpThresholds = {} } = stored;
    const accounts = isRecord(ctpThresholds) ? Object.entries(ctpThresholds) : [];
    const sound = accounts.filter(([, config]) => isProductThresholdConfig(config));
    if (isRecord(ctpThresholds) && sound.length === accounts.length) return stored;

    const lost = accounts.filter((account) => !sound.includes(account)).map(([accountId]) => accountId);
    const rest = { ...stored, ctpThresholds: Object.fromEntries(sound) };
    const message = `委托次数阈值已损坏，请重新设置。交易账户：${lost.join('、') || '全部'}`;
    reportLoss(path, message, toText(rest));
    return rest;
  }

  function get(key: SettingsKey): unknown {
    return settings[key];
  }

  /** A value of undefined removes the key. When the write fails the value still holds for this run. */
  function set(key: SettingsKey, value: unknown): void {
    settings = { ...settings, [key]: value };
    replaceFile(path, toText(settings));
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

    readCtpThresholdConfig(accountId: string): ProductThresholdConfig {
      const accounts = thresholdsByAccount();
      const config = Object.hasOwn(accounts, accountId) ? accounts[accountId] : undefined;
      return isProductThresholdConfig(config) ? config : {};
    },
    writeCtpThresholdConfig(accountId: string, config: ProductThresholdConfig): void {
      set('ctpThresholds', { ...thresholdsByAccount(), [accountId]: config });
    },
  };
}
