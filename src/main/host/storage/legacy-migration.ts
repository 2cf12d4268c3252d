import { cpSync, existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { type DataPaths, dataPathsOf } from './data-paths';
import { isRecord, readJsonFile, replaceFile } from './files';
import type { SettingsStore } from './settings-store';

const MARKER = 'tarvik-data-migration-v2';

const CTP_CREDENTIALS = 'ctp-login-credentials.json';

const COPY_FILES = [
  'auth-session.json',
  'quorvane-login-credentials.json',
  'quorvane-login-credentials.key',
  CTP_CREDENTIALS,
  'ctp-login-credentials.key',
  'ctp-reverse-position-tasks.json',
];

/**
 * Copies a file or a whole folder; an existing target always wins. It appears under its name only when it is
 * complete, for a half-copied one would count as done at the next start.
 */
function copyIfMissing(source: string, target: string): void {
  if (!existsSync(source) || existsSync(target)) return;
  const partial = `${target}.partial`;
  mkdirSync(dirname(target), { recursive: true });
  rmSync(partial, { recursive: true, force: true });
  cpSync(source, partial, { recursive: true });
  renameSync(partial, target);
  if (!existsSync(target)) throw new Error(`迁移文件失败：${source} -> ${target}`);
}

/**
 * Takes over, once, the data that older versions kept beside the program. A failure leaves no marker, so that
 * the next start tries again; what has been copied by then stays.
 */
export function migrateLegacyUserData(
  legacyDataDir: string,
  userDataDir: string,
  settings: Pick<SettingsStore, 'get' | 'set'>,
): void {
  mkdirSync(userDataDir, { recursive: true });
  const marker = join(userDataDir, MARKER);
  if (existsSync(marker)) return;
  const paths = dataPathsOf(userDataDir);
  for (const name of COPY_FILES) copyIfMissing(join(legacyDataDir, name), join(userDataDir, name));
  copyIfMissing(join(legacyDataDir, 'logs'), paths.logDir);
  copyIfMissing(join(legacyDataDir, 'ctp', 'instrument-cache'), paths.instrumentCacheDir);
  importLegacySettings(legacyDataDir, settings);
  writeFileSync(marker, `${MARKER}\n`);
}

/**
 * Early versions kept the CTP password in the clear. Once the record taken over holds it encrypted, the old folder
 * has no use for it.
 */
export function forgetLegacyPassword(legacyDataDir: string, userDataDir: string): void {
  const path = join(legacyDataDir, CTP_CREDENTIALS);
  const old = readJsonFile(path);
  const current = readJsonFile(join(userDataDir, CTP_CREDENTIALS));
  if (!isRecord(old) || 'version' in old || !('password' in old)) return;
  if (!isRecord(current) || !('version' in current)) return;
  const { password: _, ...rest } = old;
  replaceFile(path, JSON.stringify(rest));
}

/** Where the instrument cache lay before it moved. */
export function migrateLegacyAppCache(paths: DataPaths): void {
  copyIfMissing(join(paths.userDataDir, 'cache', 'instrument-cache'), paths.instrumentCacheDir);
}

function importLegacySettings(folder: string, settings: Pick<SettingsStore, 'get' | 'set'>): void {
  const device = readLegacyRecord(join(folder, 'device-id.json'));
  const user = readLegacyRecord(join(folder, 'user-settings.json'));
  const found = {
    deviceId: device?.deviceId,
    window: user?.version === 1 ? user.window : undefined,
    ctpThresholds: readLegacyRecord(join(folder, 'ctp-product-threshold-config.json')),
  };
  for (const key of ['deviceId', 'window', 'ctpThresholds'] as const) {
    if (found[key] && !settings.get(key)) settings.set(key, found[key]);
  }
}

function readLegacyRecord(path: string): Record<string, unknown> | undefined {
  if (!existsSync(path)) return undefined;
  const value: unknown = JSON.parse(readFileSync(path, 'utf8'));
  return isRecord(value) ? value : undefined;
}
